/*
 * Provides the data of the home page and stores the menu of each user. Apart from the stock alert,
 * which counts the rows of the enterprise below their warning quantity, the home figures are
 * constants. A user without a saved menu gets an empty one.
 */
import type { Operations } from '../core/operation'

export const operations: Operations = {
  '/wechat/home': ({ store, enterpriseId }) => ({
    data: {
      pool_count: 0,
      wait_settle_count: 0,
      wait_visit_count: 0,
      close_order_count: 0,
      alert_stock_count: store.goods_stock.filter(row => row.enterprise_id === enterpriseId && row.stock_num < row.warning_num).length,
      order_status_statistics: {},
      feedback_status_statistics: { wait_handle: 0 },
      now_global_notice: null,
      is_show_sms_alert: false,
    },
  }),
  '/my_menu/get_info': ({ store, user }) => ({
    data: store.my_menu.find(({ user_id }) => user_id === user.id) ?? { user_id: 0, content: '' },
  }),
  '/my_menu/edit_info': ({ store, user, params }) => {
    // Removes the user's previous menu before adding the new one, so there is at most one row per
    // user and `find` above can't return an outdated one.
    store.my_menu = store.my_menu.filter(({ user_id }) => user_id !== user.id)
    store.my_menu.push({ user_id: user.id, content: params.content })
    return {}
  },
}
