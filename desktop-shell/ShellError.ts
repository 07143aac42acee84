export type ShellErrorReason =
  | "no-access"
  | "not-answering"
  | "no-browser"
  | "old-browser"
  | "no-display"
  | "profile-in-use"
  | "disk-full"
  | "browser-failed"

/** Why the app does not start or cannot show its windows, as one sentence for the user. */
export class ShellError extends Error {
  override readonly name = "ShellError"
  readonly reason: ShellErrorReason

  constructor(reason: ShellErrorReason, message: string, cause?: unknown) {
    super(message, { cause })
    this.reason = reason
  }
}
