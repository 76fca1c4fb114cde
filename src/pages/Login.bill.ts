import { produceBillProgress } from '@/api/reportWork'
import { openMiniProgram } from '@/host/signIn'
import { siteInfo } from '@/siteInfo'
import { dialog } from '@/state/dialog'
import { read, remove } from '@/host/storage'

/**
 * Offers to open the mini program of the enterprise in `siteInfo.handover` if the QR code of one of its production
 * orders has opened this app. Call it when the sign-in page opens.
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
  dialog({
    title: '友情提示',
    content: '请跳转品牌版小程序处理此加工单',
    confirmText: '确定',
    onConfirm: () => openMiniProgram(appId, `/pages/Index?q=${encodeURIComponent(`${billUrl}/p?i=${id}`)}`),
  }).catch(() => {})
}
