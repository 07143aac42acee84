/*
 * Turns repeated page reads of a process's output into a stream that a page can resume. The id of
 * each event is the byte position after it, and a reconnecting page sends that id back to go on
 * from there.
 */
import { tracked, type TrackedEnvelope } from "@trpc/server"
import type { BackgroundProcessOutput } from "#shared/service/code/sideWork.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { LocalSessions } from "../local/LocalCode.ts"

const logger = getLogger("code-procedures")

const OUTPUT_PAGE_BYTES = 64 * 1024
/** A quiet process costs one question in this time. */
const OUTPUT_WAIT_MS = 20_000

/** What a process prints, from a byte position on. Each event is named by the position after it. */
export async function* backgroundProcessOutputStream({
  cursor,
  lastEventId,
  processId,
  read,
  sessionId,
  signal
}: {
  readonly cursor: number
  readonly lastEventId?: string | null | undefined
  readonly processId: string
  readonly read: LocalSessions["readBackgroundProcessOutput"]
  readonly sessionId: string
  readonly signal: AbortSignal
}): AsyncGenerator<TrackedEnvelope<BackgroundProcessOutput>, void> {
  const limits = { maxBytes: OUTPUT_PAGE_BYTES, waitMs: OUTPUT_WAIT_MS }
  let position = resumedCursor(cursor, lastEventId, processId)
  while (!signal.aborted) {
    const page = await read({ sessionId, processId, fromEnd: false, cursor: position, ...limits })
    // The read may have waited up to 20 seconds, and the page may have left meanwhile.
    if (signal.aborted) return
    if (page.availability === "unavailable") {
      yield tracked(String(position), page)
      return
    }
    position = page.nextCursor
    // A final page can still stop short: with 100000 bytes available and a position of 65536,
    // another read must follow.
    const isComplete = page.isFinal && position >= page.bytesAvailable
    // An empty page is sent only as the last one, to tell that the process is complete.
    if (page.bytes.length > 0 || isComplete) yield tracked(String(position), page)
    if (isComplete) return
  }
}

/** Where a page goes on that has seen a part already. */
export function resumedCursor(
  cursor: number,
  lastEventId: string | null | undefined,
  processId: string
): number {
  if (lastEventId == null) return cursor
  const position = /^(?:0|[1-9]\d*)$/.test(lastEventId) ? Number(lastEventId) : NaN
  // With a cursor of 100, "120" resumes at 120, while "80", "07" or "x" falls back to 100 with a
  // warning.
  if (Number.isSafeInteger(position) && position >= cursor) return position
  const message = "Ignored invalid background process output event cursor"
  logger.warn(message, { cursor, lastEventId, processId })
  return cursor
}
