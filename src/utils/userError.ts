/** An error whose message is shown to the user. The messages of other errors are for developers. */
export class UserError extends Error {}
