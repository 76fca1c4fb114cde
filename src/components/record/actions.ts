import type { IconKey } from '@/components/icon/icons'
import { showError } from '@/state/messages'

/** Action that the user can perform on a record. */
export interface RecordAction {
  title: string
  run: () => void
  /** Reason why the user can't perform the action now. A tap shows it, and the footer button is gray. */
  disabledReason?: string
  /** For actions that delete data. The footer button is red. */
  isDestructive?: boolean
  /** Shown on cards and in the panel of further actions, but not in the footer. */
  icon?: IconKey
}

export const runAction = ({ disabledReason, run }: RecordAction) => disabledReason ? showError(disabledReason) : run()
