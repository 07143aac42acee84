import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { describeError } from "./describeError.ts"
import { tellSinks } from "./sink.ts"

export interface ExceptionDetails {
  /** Exceptions with the same fingerprint count as one problem. */
  readonly fingerprint?: readonly string[]
  readonly tags?: Readonly<Record<string, string>>
  readonly contexts?: Readonly<Record<string, TelemetryFields>>
}

/** Reports an error that the page has met and nobody expected. */
export function captureException(error: unknown, details: ExceptionDetails = {}): void {
  const { message, ...description } = describeError(error)
  tellSinks((sink) =>
    sink.report({ level: "error", message, fields: { ...description, ...details } })
  )
}

export interface MessageDetails {
  readonly level: "warning" | "error"
  readonly fingerprint?: readonly string[]
  readonly tags?: Readonly<Record<string, string>>
  readonly extra?: TelemetryFields
}

/** Reports something odd that is no error. */
export function captureMessage(message: string, { level, ...fields }: MessageDetails): void {
  tellSinks((sink) => sink.report({ level, message, fields }))
}
