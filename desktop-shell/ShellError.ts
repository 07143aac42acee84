export type ShellErrorReason =
  | "no-browser"
  | "old-browser"
  | "no-display"
  | "profile-in-use"
  | "disk-full"
  | "browser-failed"

/** Why windows cannot be shown, as one sentence for the user. */
export class ShellError extends Error {
  override readonly name = "ShellError"
  readonly reason: ShellErrorReason

  constructor(reason: ShellErrorReason, message: string, cause?: unknown) {
    super(message, { cause })
    this.reason = reason
  }
}
