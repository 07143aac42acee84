/** Of which nature the end is, for reports: one group each, whatever was being done at the time. */
export type AppServerEndKind =
  | "not_started"
  | "exited"
  | "ended_by_signal"
  /** It has closed its input. */
  | "deaf"
  /** It shows no sign of life. */
  | "silent"
  | "broken_message"

/** Why a runtime says nothing more. */
export class AppServerEnded extends Error {
  readonly kind: AppServerEndKind

  constructor(kind: AppServerEndKind, message: string, options?: ErrorOptions) {
    super(message, options)
    this.name = "AppServerEnded"
    this.kind = kind
  }
}
