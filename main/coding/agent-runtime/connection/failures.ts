import { Data } from "effect"

/** A connection as a whole has ended: for everybody who uses it, and for good. */
export class AppServerConnectionError extends Data.TaggedError("AppServerConnectionError")<{
  readonly message: string
  readonly cause?: unknown
  /** The runtime's last words. */
  readonly stderr?: string
}> {}

/** The runtime has refused one request. */
export class AppServerResponseError extends Data.TaggedError("AppServerResponseError")<{
  /** One of `AppServerErrorCode`, or one that this version does not know. */
  readonly code: string
  readonly message: string
  readonly data: Readonly<Record<string, unknown>>
}> {
  constructor(code: string, message: string, data: Readonly<Record<string, unknown>> = {}) {
    super({ code, message, data })
  }
}
