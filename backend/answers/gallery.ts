/*
 * Gives the tables `gallery` and `gallery_sheet` the shared `crud` answers unchanged.
 */
import type { Answers } from '../core/answer'
import { crud, entity } from '../core/entity'

export const answers: Answers = {
  ...crud('/gallery', entity('gallery')),
  ...crud('/gallery_sheet', entity('gallery_sheet')),
}
