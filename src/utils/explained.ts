/** A failure whose message is written for people. Whatever else goes wrong is for those who mend the app. */
export class Explained extends Error {}
