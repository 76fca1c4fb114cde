import { Enums } from '@/enums'
import type { ResearchQuestion } from '@/types/research'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'

/** Returns the name of a question's form field. */
export const nameOf = ({ id }: Pick<ResearchQuestion, 'id'>) => `answer-${id}`

/** 0 is an answer, too, on the scale from 0 to 10. */
const isAnswered = (answer: unknown) => Array.isArray(answer) ? answer.length > 0 : answer !== undefined && answer !== null && answer !== ''

export function missingAnswer(questions: ResearchQuestion[], values: Values): Problem | undefined {
  const at = questions.findIndex(question => question.must_fill === Enums.BOOL.YES.v && !isAnswered(values[nameOf(question)]))
  return at < 0 ? undefined : { name: nameOf(questions[at]), msg: `第${at + 1}题${questions[at].name}必须填写。` }
}

/** Converts the form's values to request parameters. Each answer contains the texts of the selected options. */
export function toAnswers(questions: ResearchQuestion[], values: Values) {
  return questions.flatMap((question) => {
    const answer = values[nameOf(question)]
    if (!isAnswered(answer))
      return []
    const options = question.research_question_option ?? []
    const isChosen = ({ the_key }: { the_key: unknown }) => [answer].flat().map(String).includes(String(the_key))
    const chosen = options.filter(isChosen).map(({ the_key, the_value }) => [the_key, the_value])
    return {
      question_id: question.id,
      the_key: Array.isArray(answer) ? answer.join(',') : answer,
      the_value: JSON.stringify(Object.fromEntries(chosen.length ? chosen : [[answer, String(answer)]])),
    }
  })
}

/** Returns the customer's satisfaction, or undefined if the survey has no answer for it. */
export function scoreOf(questions: ResearchQuestion[], values: Values) {
  return questions
    .filter(({ type }) => type === Enums.RESEARCH_TYPE.CSAT.v)
    .map(question => values[nameOf(question)])
    .filter(isAnswered)
    .pop()
}
