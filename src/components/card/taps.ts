import { dial, openParcel, openPlace } from '@/app/openers'
import { openPage } from '@/behaviors/pageChannel'
import type { Piece } from './lineView'

const taps = { call: dial, parcel: openParcel, place: openPlace }

export function tapPiece({ tap, target }: Piece) {
  if (tap && tap !== 'look')
    taps[tap](target)
}

/** Opens the page of a record and passes the record to it. */
export const openRecord = (url: string, data: unknown) => openPage(url, { channelItem: { data } })
