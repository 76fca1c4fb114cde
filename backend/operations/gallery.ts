/*
 * Registers the `crud` operations of two entities that need no options.
 */
import type { Operations } from '../core/operation'
import { crud, entity } from '../core/entity'

export const operations: Operations = {
  ...crud('/gallery', entity('gallery')),
  ...crud('/gallery_sheet', entity('gallery_sheet')),
}
