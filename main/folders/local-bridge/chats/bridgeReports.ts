/*
 * Turns what happens to an entry into log lines and debug events. Connections, drops and normal
 * ends are just logged, while a bad end or a failed opening is logged as a warning and also sent.
 * Both ways add the ids of request and chat and leave out fields that are null or undefined.
 * Before a failed opening is reported, readOpenFailure joins the thrown error with what the
 * session last told of its attempts.
 */
import { type Logger, toShareableCode } from "../../../base/telemetry/index.ts"
import type { ComputerAccessDebugEvent } from "../../folder-access/index.ts"
import type { OpenFailed, SessionEnded } from "../session/sessionEvents.ts"
import { LocalBridgeOpenError } from "../socket/LocalBridgeOpenError.ts"
import { type BridgeEntry, readChatId } from "./BridgeEntry.ts"

type Fields = Readonly<Record<string, unknown>>

/** Why a session didn't open, as the log and the reports tell it. */
export interface BridgeOpenFailure {
  readonly outcome: string
  readonly errorType: string
  readonly errorCode?: string
  readonly httpStatus?: number
  readonly closeCode?: number
  readonly isViaProxy?: boolean
  readonly attemptCount?: number
}

/** Writes what becomes of sessions into the log, and reports what goes wrong. */
export function createBridgeReports(
  log: Logger,
  sendDebugEvent: (event: ComputerAccessDebugEvent) => void
) {
  // The ids are spread last, so no field of the same name can replace them.
  const write = (level: "info" | "warn", line: string, entry: BridgeEntry, fields: Fields): void =>
    log[level](line, present({ ...fields, ...readEventIds(entry) }))
  const send = (failure: string, entry: BridgeEntry, fields: Fields): void =>
    sendDebugEvent({ failure, ...present({ ...fields, ...readEventIds(entry) }) })

  return {
    logConnected(entry: BridgeEntry, isViaProxy: boolean): void {
      const { attemptCount } = entry
      // Counted from the request, so the reading of folders and the wait for the workspace are
      // included.
      const durationMs = readDuration(entry)
      write("info", "Local Bridge session connected", entry, {
        durationMs,
        attemptCount,
        isViaProxy
      })
    },

    logDropped(entry: BridgeEntry, cause: string, closeCode: number | null): void {
      write("info", "Local Bridge session dropped", entry, { cause, closeCode })
    },

    /** An end as it should be. */
    logEnd(entry: BridgeEntry, reason: "pod_ended" | "closed"): void {
      const { dropCount, attemptCount } = entry
      const durationMs = readDuration(entry)
      const counts = { durationMs, dropCount, attemptCount }
      write("info", "Local Bridge session ended", entry, { reason, ...counts })
    },

    reportEnd(
      entry: BridgeEntry,
      { reason, closeCode, lastAttempt, isViaProxy }: SessionEnded
    ): void {
      const { dropCount, attemptCount } = entry
      const durationMs = readDuration(entry)
      // Serves the log and the event alike, so the code as it came goes into neither.
      const errorCode = shareCode(lastAttempt?.errorCode)
      write("warn", "Local Bridge session ended", entry, {
        reason,
        closeCode,
        lastAttemptType: lastAttempt?.errorType,
        lastAttemptCode: errorCode,
        httpStatus: lastAttempt?.httpStatus,
        durationMs,
        dropCount,
        attemptCount
      })
      // The reason of the end becomes error_type. If the last attempt has no code, its type stands
      // in as error_code, and its close code counts only when the end has none of its own.
      send("bridge_dropped", entry, {
        error_type: reason,
        error_code: errorCode ?? lastAttempt?.errorType,
        http_status: lastAttempt?.httpStatus,
        close_code: closeCode ?? lastAttempt?.closeCode,
        attempt_count: attemptCount,
        duration_ms: durationMs,
        is_via_proxy: isViaProxy
      })
    },

    reportOpenFailure(entry: BridgeEntry, failure: BridgeOpenFailure): void {
      const durationMs = readDuration(entry)
      write("warn", "Local Bridge session couldn't open", entry, { ...failure, durationMs })
      // The outcome stays in the log; the event carries the other fields of the failure.
      send("bridge_open", entry, {
        error_type: failure.errorType,
        error_code: failure.errorCode,
        http_status: failure.httpStatus,
        close_code: failure.closeCode,
        attempt_count: failure.attemptCount,
        duration_ms: durationMs,
        is_via_proxy: failure.isViaProxy
      })
    },

    logCleanupFailure(entry: BridgeEntry, error: unknown): void {
      write("warn", "Local Bridge session cleanup failed", entry, { error })
    }
  }
}

/** `told` is what the session said of its attempts before it gave up. */
export function readOpenFailure(error: unknown, told: OpenFailed | null): BridgeOpenFailure {
  // The error gives outcome, status and close code, and told gives the rest. Some other error
  // without told becomes outcome "open_failed" with errorType "other".
  const failure = told?.failure
  const isKnown = error instanceof LocalBridgeOpenError
  const fields: { readonly [Field in keyof BridgeOpenFailure]: unknown } = {
    outcome: isKnown ? error.reason : "open_failed",
    httpStatus: isKnown ? error.httpStatus : null,
    closeCode: isKnown ? error.closeCode : null,
    errorType: failure?.errorType ?? "other",
    errorCode: shareCode(failure?.errorCode),
    isViaProxy: told?.isViaProxy,
    attemptCount: told?.attemptCount
  }
  // The values are typed as unknown because some may still be null. present drops those, and the
  // two required fields have their fallbacks, which is what the casts rely on.
  return present(fields) as typeof fields as BridgeOpenFailure
}

/**
 * An empty code counts as none and gives undefined, so that the ?? in reportEnd can fall back.
 */
const shareCode = (code: string | null | undefined): string | undefined =>
  code ? toShareableCode(code) : undefined

const readDuration = ({ startedAt }: BridgeEntry): number => Date.now() - startedAt

/**
 * Read anew for each line and event, so a draft that has become a chat is reported with its chat
 * id.
 */
const readEventIds = (entry: BridgeEntry): Fields => ({
  request_id: entry.requestId,
  chat_id: readChatId(entry)
})

/** Without the fields that have nothing to say. */
const present = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null))
