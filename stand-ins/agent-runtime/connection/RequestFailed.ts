import type { AppServerErrorCode } from "#shared/desktop/agent-runtime/errorCodes.ts"

/** A refusal that the app tells apart by its code, and by `data.reason` where that leaves something open. */
export class RequestFailed extends Error {
  readonly code: AppServerErrorCode
  readonly data: Readonly<Record<string, unknown>>

  constructor(
    code: AppServerErrorCode,
    message: string,
    data: Readonly<Record<string, unknown>> = {}
  ) {
    super(message)
    this.name = "RequestFailed"
    this.code = code
    this.data = data
  }
}
