import { Enums } from '@/enums'
import type { ResearchQuestion } from '@/types/research'
import type { Values } from '@/utils/extFields'
import type { Problem } from '@/utils/validate'

export const getFieldName = ({ id }: Pick<ResearchQuestion, 'id'>) => `answer-${id}`

/** 0 counts as an answer, because some questions have a scale from 0 to 10. */
const isAnswered = (answer: unknown) => Array.isArray(answer) ? answer.length > 0 : answer !== undefined && answer !== null && answer !== ''

export function findMissingAnswer(questions: ResearchQuestion[], values: Values): Problem | undefined {
  const index = questions.findIndex(question => question.must_fill === Enums.BOOL.YES.v && !isAnswered(values[getFieldName(question)]))
  return index < 0 ? undefined : { name: getFieldName(questions[index]), msg: `第${index + 1}题${questions[index].name}必须填写。` }
}

/** Converts the form's values to request parameters. `the_value` is a JSON text that maps each answer to its text. */
export function toAnswerParams(questions: ResearchQuestion[], values: Values) {
  return questions.flatMap((question) => {
    const answer = values[getFieldName(question)]
    if (!isAnswered(answer))
      return []
    const options = question.research_question_option ?? []
    const isSelected = ({ the_key }: { the_key: unknown }) => [answer].flat().map(String).includes(String(the_key))
    const selectedOptions = options.filter(isSelected).map(({ the_key, the_value }) => [the_key, the_value])
    return {
      question_id: question.id,
      the_key: Array.isArray(answer) ? answer.join(',') : answer,
      the_value: JSON.stringify(Object.fromEntries(selectedOptions.length ? selectedOptions : [[answer, String(answer)]])),
    }
  })
}

/** Returns the answer to the question about satisfaction, or undefined if there is none. */
export function getSatisfaction(questions: ResearchQuestion[], values: Values) {
  return questions
    .filter(({ type }) => type === Enums.RESEARCH_TYPE.CSAT.v)
    .map(question => values[getFieldName(question)])
    .filter(isAnswered)
    .pop()
}
