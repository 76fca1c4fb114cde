import { networkType } from '@/host/network'
import { systemInfo } from '@/host/system'
import { showFormError } from '@/state/messages'
import type { FileRecord } from '@/types/common'
import { openPage } from './pageChannel'

interface SignAnswer {
  res: { data: Pick<FileRecord, 'full_url' | 'url' | 'original_name'> & { saveStatus?: unknown } }
}

const refusals: [system: string, message: string][] = [
  ['windows', '暂不支持windows系统，请到手机端完成'],
  ['mac', '暂不支持macOS系统，请到手机端完成'],
]

/** Lets somebody sign with a finger on the signing page. */
export async function askSignature(then: (signature: FileRecord) => void) {
  const network = await networkType().catch(() => 'none')
  const { system } = systemInfo()
  const refusal = network === 'none' ? '暂不支持离线签名' : refusals.find(([name]) => system.toLowerCase().includes(name))?.[1]
  if (refusal)
    return showFormError(refusal)
  openPage('/packageAfterSale/SignPageApp', { channelValue: {} }, {
    changeBack({ res: { data: { full_url, url, original_name, saveStatus } } }: SignAnswer) {
      then({ id: null, full_url, url, original_name, fileType: 'image', ...(saveStatus ? { saveStatus: 'saveStatus' as const } : {}) })
    },
  })
}
