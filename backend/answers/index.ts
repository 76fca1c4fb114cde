/*
 * Merges the answer tables of the listed domains into two maps from path to answer, one for
 * ordinary and one for open requests.
 */
import type { Answers, Domain } from '../core/answer'
import * as account from './account'
import * as contracts from './contracts'
import * as customers from './customers'
import * as devices from './devices'
import * as enterprise from './enterprise'
import * as fields from './fields'
import * as goods from './goods'
import * as home from './home'
import * as information from './information'
import * as layouts from './layouts'
import * as messages from './messages'
import * as options from './options'
import * as production from './production'
import * as purchase from './purchase'
import * as users from './users'

/** Every domain's answers. A new file of this folder needs its line here and nothing else. */
const domains: Domain[] = [
  account,
  contracts,
  customers,
  devices,
  enterprise,
  fields,
  goods,
  home,
  information,
  layouts,
  messages,
  options,
  production,
  purchase,
  users,
]

/**
 * If two domains answer the same path, the one later in the list wins. Merging into a new object
 * leaves the domains' own tables unchanged.
 */
export const answers: Answers = Object.assign({}, ...domains.map(domain => domain.answers))
/**
 * A domain without `openAnswers` contributes undefined, which `Object.assign` skips.
 */
export const openAnswers: Answers = Object.assign({}, ...domains.map(domain => domain.openAnswers))
