import type { Code } from '@/enums'
import type { Bool } from './common'

/** A question of a satisfaction survey. */
export interface ResearchQuestion {
  id: number
  name: string
  type: Code<'RESEARCH_TYPE'>
  must_fill: Bool
  /** Explanation below the question. */
  profile?: string
  order_number: number
  research_question_option?: { the_key: number | string, the_value: string }[]
  /** Earlier answer. If it has several keys, they are joined by ",". */
  research_answer?: { the_key: number | string } | null
  score_type?: Code<'RESEARCH_GRADE'>
  /** JSON text with the meaning of each number of stars. */
  prompt_json?: string
}

/** The survey of an order, with the customer's contact. */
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
  /** Notes of the staff member who has called the customer. */
  manual_visit_content?: string
  auto_visit_time?: string | null
  manual_visit_time?: string | null
}
