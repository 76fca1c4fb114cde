import { produceBillProgress } from '@/api/reportWork'
import { openMiniProgram } from '@/host/signIn'
import { siteInfo } from '@/siteInfo'
import { dialog } from '@/state/dialog'
import { read, remove } from '@/host/storage'

/**
 * Call it when the sign-in page opens. If the QR code of a production order has opened the app, and the order belongs
 * to the enterprise that has its own mini program, offers to open that mini program.
 */
export async function offerBrandMiniProgram() {
  const { options, id } = read('qrCodeUrl') ?? {}
  if (!options || !id)
    return
  remove('qrCodeUrl')
  const { data } = await produceBillProgress({ id })
  const { brandEnterpriseId, handover: { enterpriseId, appId, billUrl } } = siteInfo
  if (brandEnterpriseId || !enterpriseId || data?.enterprise_id !== enterpriseId)
    return
  dialog({ title: '友情提示', content: '请跳转品牌版小程序处理此加工单', confirmText: '确定' })
    .then(() => openMiniProgram(appId, `/pages/Index?q=${encodeURIComponent(`${billUrl}/p?i=${id}`)}`), () => {})
}
