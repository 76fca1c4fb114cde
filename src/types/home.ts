/** What waits to be done, as the home page counts it. */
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

/** A user's own shortcuts: `content` is the JSON text of the chosen menu entries. */
export interface SavedMenu {
  user_id: number
  content: string
}
