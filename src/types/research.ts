import type { Code } from '@/enums'
import type { Bool } from './common'

/** A question of a satisfaction survey. */
export interface ResearchQuestion {
  id: number
  name: string
  type: Code<'RESEARCH_TYPE'>
  must_fill: Bool
  /** What explains the question. */
  profile?: string
  order_number: number
  research_question_option?: { the_key: number | string, the_value: string }[]
  /** An earlier answer; several keys are joined by ",". */
  research_answer?: { the_key: number | string } | null
  score_type?: Code<'RESEARCH_GRADE'>
  /** JSON text: what each number of stars means. */
  prompt_json?: string
}

/** The survey of one order, with whom it was done for. */
export interface ResearchRecord {
  research_template?: {
    title?: string
    welcome_content?: string
    background_img?: string
    show_background_img?: Bool
    research_question?: ResearchQuestion[]
  } | null
  research_template_id?: number
  enterprise_id?: number
  linkman_name?: string
  linkman_mobile?: string
  full_address?: string
  /** What was noted of a call. */
  manual_visit_content?: string
  auto_visit_time?: string | null
  manual_visit_time?: string | null
}
