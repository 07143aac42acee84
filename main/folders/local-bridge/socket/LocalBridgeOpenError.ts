export const OPEN_FAILURE_MESSAGES = {
  unauthorized: "The service doesn't know who wants to reach the workspace.",
  rejected: "The service has refused the connection to the workspace.",
  connect_timeout: "The connection to the workspace wasn't ready in time.",
  connection_failed: "The service is out of reach.",
  files_layer_failed: "The program that works with the user's files didn't start.",
  closed_before_ready: "The connection to the workspace ended before it was ready."
} as const

export interface OpenFailure {
  readonly reason: keyof typeof OPEN_FAILURE_MESSAGES
  /** Of a refused upgrade. */
  readonly httpStatus?: number | null
  readonly closeCode?: number | null
  readonly isViaProxy?: boolean
  readonly cause?: unknown
}

/** A connection to a workspace did not come about. */
export class LocalBridgeOpenError extends Error {
  override readonly name = "LocalBridgeOpenError"
  readonly reason: OpenFailure["reason"]
  readonly httpStatus: number | null
  readonly closeCode: number | null
  readonly isViaProxy: boolean

  constructor({
    reason,
    httpStatus = null,
    closeCode = null,
    isViaProxy = false,
    cause
  }: OpenFailure) {
    super(OPEN_FAILURE_MESSAGES[reason], cause === undefined ? undefined : { cause })
    this.reason = reason
    this.httpStatus = httpStatus
    this.closeCode = closeCode
    this.isViaProxy = isViaProxy
  }
}
