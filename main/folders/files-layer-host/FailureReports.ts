/*
 * Turns failures of the Files Layer process into log lines, captured events and debug events.
 * Names and codes of process failures pass through shareFailure first, so only their shareable
 * form goes out. Stops and failed starts are reported each time and also send a debug event;
 * rejections are limited per kind of failure and send none.
 */
import type { ProcessFailure } from "#shared/helpers/values/describeProcessFailure.ts"
import { captureEvent, type Logger, toShareableCode } from "../../base/telemetry/index.ts"

/** A worker that fails again and again fills no log: one line a minute tells of each failure. */
const REJECTION_LINE_WINDOW_MS = 60_000

const START_FAILURE_TITLES = {
  fork_failed: "Files Layer process couldn't be started"
} as const
type StartFailure = keyof typeof START_FAILURE_TITLES

type Fields = Readonly<Record<string, unknown>>

/** What the last failure of the process was, as it may be told to others. */
export interface SharedFailure {
  readonly details: Fields
  readonly eventCode: string
}

export interface FailureReports {
  readonly reportStop: (title: string, details: Fields, event: Fields) => void
  readonly reportStartFailure: (type: StartFailure, failure: ProcessFailure) => void
  /** The process goes on after such a failure, and may well repeat it. */
  readonly reportRejection: (failure: ProcessFailure) => void
}

export interface FailureReportsOptions {
  readonly log: Logger
  readonly readRequestIds: () => { readonly requestId: string; readonly chatId: string | null }
  /** Sends a debug event of computer access. */
  readonly reportDebugEvent: (fields: Fields) => void
}

export function createFailureReports({
  log,
  readRequestIds,
  reportDebugEvent
}: FailureReportsOptions): FailureReports {
  // By the joined details. Holds when the last line was written and how many failures have been
  // held back since.
  const rejectionLines = new Map<string, { readonly startedAt: number; suppressedCount: number }>()

  function report(title: string, details: Fields): void {
    log.warn(title, details)
    // Read at the time of the report, so the tags name the request that is current then.
    const { requestId, chatId } = readRequestIds()
    captureEvent(title, {
      level: "error",
      tags: { request_id: requestId, ...(chatId !== null && { chat_id: chatId }) },
      extra: details
    })
  }

  function reportStop(title: string, details: Fields, event: Fields): void {
    report(title, details)
    reportDebugEvent(event)
  }

  return {
    reportStop,
    reportStartFailure(type, failure) {
      const { details, eventCode } = shareFailure(failure)
      reportStop(START_FAILURE_TITLES[type], details, {
        failure: "files_layer_start_failed",
        error_type: type,
        error_code: eventCode
      })
    },
    reportRejection(failure) {
      const { details } = shareFailure(failure)
      // With the name alone or with name and code, as in "TypeError:EPERM", so different failures
      // don't hold each other back.
      const key = Object.values(details).join(":")
      const line = rejectionLines.get(key)
      const now = Date.now()
      // The window runs from the last line written, not from the last failure, so a steady stream
      // still gets through. With failures at 0, 10, 59 and 60 seconds, the first is reported, two
      // are counted, and the last is reported with a suppressedCount of 2.
      if (line && now - line.startedAt < REJECTION_LINE_WINDOW_MS) {
        line.suppressedCount++
        return
      }
      rejectionLines.set(key, { startedAt: now, suppressedCount: 0 })
      // Still the replaced record. Its count is told only when the same failure comes again after
      // the window.
      const suppressedCount = line?.suppressedCount ?? 0
      report("Files Layer process had an unhandled rejection", {
        ...details,
        ...(suppressedCount > 0 && { suppressedCount })
      })
    }
  }
}

/**
 * The event carries a single code: the error's own, or its name when it has none.
 */
export function shareFailure({ errorName, errorCode }: ProcessFailure): SharedFailure {
  const name = toShareableCode(errorName)
  if (errorCode === undefined) return { details: { errorName: name }, eventCode: name }
  const code = toShareableCode(errorCode)
  return { details: { errorName: name, errorCode: code }, eventCode: code }
}
