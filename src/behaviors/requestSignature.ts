import { getNetworkType } from '@/host/network'
import { systemInfo } from '@/host/system'
import { showFormError } from '@/state/messages'
import type { FileRecord } from '@/types/common'
import { openPage } from './pageChannel'

interface SignatureResult {
  res: { data: Pick<FileRecord, 'full_url' | 'url' | 'original_name'> & { saveStatus?: unknown } }
}

const unsupportedSystems: [system: string, message: string][] = [
  ['windows', '暂不支持windows系统，请到手机端完成'],
  ['mac', '暂不支持macOS系统，请到手机端完成'],
]

/** Opens the signature page and calls `then` with the signature image. */
export async function requestSignature(then: (signature: FileRecord) => void) {
  const network = await getNetworkType().catch(() => 'none')
  const { system } = systemInfo()
  const error = network === 'none' ? '暂不支持离线签名' : unsupportedSystems.find(([name]) => system.toLowerCase().includes(name))?.[1]
  if (error)
    return showFormError(error)
  openPage('/packageAfterSale/SignPageApp', { channelValue: {} }, {
    changeBack({ res: { data: { full_url, url, original_name, saveStatus } } }: SignatureResult) {
      then({ id: null, full_url, url, original_name, fileType: 'image', ...(saveStatus ? { saveStatus: 'saveStatus' as const } : {}) })
    },
  })
}
