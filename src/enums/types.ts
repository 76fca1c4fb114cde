/** `v` is sent and compared exactly as it stands: a text code never becomes a number, nor the reverse. */
export interface Member {
  readonly v: string | number
  readonly name?: string
  readonly [key: string]: unknown
}

export type Group = Readonly<Record<string, Member>>
