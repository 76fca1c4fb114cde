import { getByModule } from '@/api/publicConfig'
import { useOptions } from '@/behaviors/useOptions'

/** Shop settings of an enterprise. */
export interface MallSettings {
  /** Whether customers can pay outside the app. */
  offline_pay?: boolean
  /** URLs of the QR codes for payments. */
  offline_pay_wechat?: string[]
  offline_pay_alipay?: string[]
  display_sale_num_on_detail_page?: boolean
  /** The number of sales is only shown from this minimum. */
  display_sale_num_threshold?: number
}

export async function loadMallSettings(enterprise_id?: number | string): Promise<MallSettings> {
  const { data } = await getByModule({ module: 'mall_config', enterprise_id })
  return data?.mall_config ?? {}
}

export function useMallSettings(getEnterpriseId: () => number | string) {
  return useOptions(async () => ({ data: await loadMallSettings(getEnterpriseId()) }))
}
