import type { IconKey } from '@/components/icon/icons'
import { showError } from '@/state/messages'

/** What a person may do with the record on the page. */
export interface RecordAction {
  title: string
  run: () => void
  /** Why it is not for this person now: the button is greyed, and a tap says this. */
  refusal?: string
  /** Destroys something, and looks like it. */
  isDanger?: boolean
  /** For the panel of further actions. */
  icon?: IconKey
}

export const act = ({ refusal, run }: RecordAction) => refusal ? showError(refusal) : run()
