import { dial, openParcelTracking, openPlace } from '@/app/openActions'
import { openPage } from '@/behaviors/pageChannel'
import type { TextPiece } from './lineView'

const linkActions = { call: dial, parcel: openParcelTracking, place: openPlace }

/** Runs the action of a tapped text, except for "look", which the card emits as an event. */
export function openLink({ action, target }: TextPiece) {
  if (action && action !== 'look')
    linkActions[action](target)
}

/** Opens the page of a record and passes the record to it. */
export const openRecord = (url: string, data: unknown) => openPage(url, { channelItem: { data } })
