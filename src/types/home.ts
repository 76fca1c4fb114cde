/** Data of the home page: the numbers of pending tasks for its badges, and the notices at the top. */
export interface HomeStatistics {
  pool_count?: number
  wait_settle_count?: number
  wait_visit_count?: number
  close_order_count?: number
  alert_stock_count?: number
  feedback_status_statistics?: { wait_handle?: number }
  now_global_notice?: { content: string } | null
  is_show_sms_alert?: boolean
}

/** The user's own shortcuts. `content` is the JSON text of the selected menu entries. */
export interface SavedMenu {
  user_id: number
  content: string
}
