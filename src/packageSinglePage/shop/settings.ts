import { getByModule } from '@/api/publicConfig'
import { useOptions } from '@/behaviors/useOptions'

/** Shop settings of an enterprise. */
export interface ShopSettings {
  /** Whether customers can pay outside the app. */
  offline_pay?: boolean
  /** URLs of the QR codes for payments. */
  offline_pay_wechat?: string[]
  offline_pay_alipay?: string[]
  display_sale_num_on_detail_page?: boolean
  /** Minimum number of sales. If there are fewer, the number isn't shown. */
  display_sale_num_threshold?: number
}

export async function loadShopSettings(enterprise_id?: number | string): Promise<ShopSettings> {
  const { data } = await getByModule({ module: 'mall_config', enterprise_id })
  return data?.mall_config ?? {}
}

export function useShopSettings(getEnterpriseId: () => number | string) {
  return useOptions(async () => ({ data: await loadShopSettings(getEnterpriseId()) }))
}
