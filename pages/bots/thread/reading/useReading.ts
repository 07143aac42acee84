import { useLayoutEffect, useState, type RefObject } from "react"
import { errorCodeOf, refusalOf, useDadiVudClient } from "../../procedures/index.ts"
import type { ThreadEntry } from "../rows/Wake.ts"
import type { ThreadArrival } from "../stream/threadArrivals.ts"
import { createSeenMarks } from "./createSeenMarks.ts"
import { ThreadReading } from "./ThreadReading.ts"
import type { Visit } from "./useVisit.ts"

const SEEN_MARK_DELAY_MS = 1000

interface ReadingOptions {
  readonly botId: string
  readonly threadId: string
  /** Around the thread. */
  readonly frame: RefObject<HTMLElement | null>
  readonly entries: readonly ThreadEntry[]
  readonly seenAt: number | null
  readonly arrival: ThreadArrival
  readonly visit: Visit
}

/** Tells the service what is read of a thread, and keeps how far that is and where its reader stands. */
export function useReading({
  botId,
  threadId,
  frame,
  entries,
  seenAt,
  arrival,
  visit
}: ReadingOptions): void {
  const client = useDadiVudClient()
  const [reading] = useState(() => {
    const send = async (at: number): Promise<void> => {
      try {
        await client.threads.markSeen.mutate({ botId, threadId, at })
      } catch (error) {
        // A thread that is gone, or somebody else's, needs no mark.
        if (refusalOf(errorCodeOf(error)) === null) throw error
      }
    }
    const marks = createSeenMarks({ seenAt, delayMs: SEEN_MARK_DELAY_MS, send })
    return new ThreadReading(arrival, marks)
  })
  const { opening, beginAgain } = visit
  useLayoutEffect(() =>
    reading.update({ entries, isOpened: opening !== null, onReturn: beginAgain })
  )
  // Later than the layout there would be nothing left to measure when it ends.
  useLayoutEffect(() => {
    const scroller = frame.current?.querySelector<HTMLElement>("[data-chat-shell-scroll]")
    return scroller ? reading.watch(scroller) : undefined
  }, [frame, reading])
}
