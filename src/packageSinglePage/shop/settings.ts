import { shallowRef } from 'vue'
import { getByModule } from '@/api/publicConfig'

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

export function useMallSettings(enterprise_id: () => number | string) {
  const settings = shallowRef<MallSettings>({})
  async function load() {
    const answer = await getByModule({ module: 'mall_config', enterprise_id: enterprise_id() }).catch(reason => console.log('未能加载商城设置', reason))
    settings.value = answer?.data?.mall_config ?? settings.value
  }
  return { settings, load }
}
