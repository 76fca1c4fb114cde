export class Refusal extends Error {
  constructor(readonly msg: string, readonly errorCode?: string) {
    super(msg)
  }
}

/** Ends an answer with `success` false. Codes: "001" sign in again, "003" the same after a message, "005" no such record. */
export function refuse(msg: string, errorCode?: string): never {
  throw new Refusal(msg, errorCode)
}
