/** `v` is compared strictly, so "1" and 1 are different codes. */
export interface Member {
  readonly v: string | number
  readonly name?: string
  readonly [key: string]: unknown
}

export type Group = Readonly<Record<string, Member>>
