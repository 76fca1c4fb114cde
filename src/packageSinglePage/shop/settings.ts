import { getByModule } from '@/api/publicConfig'
import { useOptions } from '@/behaviors/useOptions'

/** How an enterprise runs its shop. */
export interface MallSettings {
  /** Customers may pay outside of the app; false only where it was switched off. */
  offline_pay?: boolean
  /** Pictures of the codes by which the enterprise is paid. */
  offline_pay_wechat?: string[]
  offline_pay_alipay?: string[]
  display_sale_num_on_detail_page?: boolean
  /** Sales below this number are not told. */
  display_sale_num_threshold?: number
}

export async function loadMallSettings(enterprise_id?: number | string): Promise<MallSettings> {
  const { data } = await getByModule({ module: 'mall_config', enterprise_id })
  return data?.mall_config ?? {}
}

export function useMallSettings(enterprise_id: () => number | string) {
  return useOptions(async () => ({ data: await loadMallSettings(enterprise_id()) }))
}
