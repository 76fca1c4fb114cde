import { expect, it } from 'vitest'
import { Enums } from '@/enums'
import type { ResearchQuestion } from '@/types/research'
import { findMissingAnswer, getSatisfaction, toAnswerParams } from './answers'

const options = [1, 2, 3].map(the_key => ({ the_key, the_value: `选项${the_key}` }))

function createQuestion(id: number, type: ResearchQuestion['type'], fields: Partial<ResearchQuestion> = {}): ResearchQuestion {
  return { id, type, name: `问题${id}`, must_fill: 1, order_number: id, ...fields }
}
const { SCORE, SELECTOR, MULTI_SELECTOR, Q_AND_A, CSAT, NPS } = Enums.RESEARCH_TYPE
const questions = [
  createQuestion(11, MULTI_SELECTOR.v, { research_question_option: options }),
  createQuestion(12, SCORE.v),
  createQuestion(13, SELECTOR.v, { research_question_option: options }),
  createQuestion(14, NPS.v),
  createQuestion(15, CSAT.v),
  createQuestion(16, Q_AND_A.v, { must_fill: Enums.BOOL.NO.v }),
]

const values = { 'answer-11': [1, 3], 'answer-12': 4, 'answer-13': '2', 'answer-14': 0, 'answer-15': 5, 'answer-16': '' }

it('converts answers to their keys and texts, without unanswered questions', () => {
  expect(toAnswerParams(questions, values)).toEqual([
    { question_id: 11, the_key: '1,3', the_value: '{"1":"选项1","3":"选项3"}' },
    { question_id: 12, the_key: 4, the_value: '{"4":"4"}' },
    { question_id: 13, the_key: '2', the_value: '{"2":"选项2"}' },
    { question_id: 14, the_key: 0, the_value: '{"0":"0"}' },
    { question_id: 15, the_key: 5, the_value: '{"5":"5"}' },
  ])
})

it('returns the answer to the question about satisfaction', () => {
  expect([getSatisfaction(questions, values), getSatisfaction(questions, {})]).toEqual([5, undefined])
})

it('returns an error for the first required question without an answer', () => {
  expect(findMissingAnswer(questions, values)).toBeUndefined()
  expect(findMissingAnswer(questions, { 'answer-11': [] })).toEqual({ name: 'answer-11', msg: '第1题问题11必须填写。' })
  expect(findMissingAnswer(questions, { 'answer-11': [2], 'answer-12': 1 })?.msg).toBe('第3题问题13必须填写。')
})
