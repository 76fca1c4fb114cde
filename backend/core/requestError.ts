export class RequestError extends Error {
  constructor(readonly msg: string, readonly errorCode?: string) {
    super(msg)
  }
}

/**
 * Rejects the request with an error message. Error codes: "001" and "003" sign the user out, "003" after showing the
 * message. "005" means that the record doesn't exist, so the app closes the page. "007" means that there is no newer
 * version of the app.
 */
export function rejectRequest(msg: string, errorCode?: string): never {
  throw new RequestError(msg, errorCode)
}
