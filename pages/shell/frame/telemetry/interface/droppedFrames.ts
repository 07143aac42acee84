import type { TelemetryAttributes } from "#shared/desktop/telemetry/index.ts"
import { recordTiming } from "../../../../base/telemetry/index.ts"
import { currentSession, tags } from "./sessions.ts"

export const DROPPED_FRAMES = {
  name: "ui.frames.dropped",
  op: "ui.frames",
  scroll: "ui.frames.scroll",
  stream: "ui.frames.stream"
} as const

/** A stretch of time in which frames count, in milliseconds since the page began. */
interface FrameWindow {
  from: number
  /** Null while it lasts. */
  until: number | null
}

const FRAME_MS = 1000 / 60
/** After a scroll event the page may still be moving. */
const SCROLL_END_MS = 150
/** The browser tells of a long frame after it. */
const FLUSH_DELAY_MS = 1000

const dropped = { scroll: 0, stream: 0, tags: null as TelemetryAttributes | null }
let flushTimer: ReturnType<typeof setTimeout> | undefined
let scrolling: FrameWindow | null = null
let scrollTimer: ReturnType<typeof setTimeout> | undefined

let streamingSession: string | null = null
/** For whose chat frames are counted. */
let countedSession: string | null = null
let streamingFrom = -1
let streamingUntil: number | null = -1

/** Counts frames that people didn't get to see while they scrolled or an answer was being written. */
export function observeDroppedFrames(): () => void {
  const observer = new PerformanceObserver((list) => list.getEntries().forEach(countLongFrame))
  observer.observe({ type: "long-animation-frame" })
  document.addEventListener("scroll", hearScroll, { capture: true, passive: true })
  return () => {
    observer.disconnect()
    document.removeEventListener("scroll", hearScroll, { capture: true })
  }
}

/** The chat whose answer is being written, or null when none is. */
export function setStreamingTurn(sessionId: string | null): void {
  const now = performance.now()
  if (sessionId !== null) {
    if (streamingSession === null && (streamingUntil ?? now) < now) streamingFrom = now
    streamingSession = sessionId
    countedSession = sessionId
    streamingUntil = null
  } else if (streamingSession !== null) {
    streamingSession = null
    streamingUntil = now
    scheduleFlush()
  }
}

/** Whoever moves on to another page ends what was counted on this one. */
export function endFrameWindows(at: number): void {
  if (scrolling && scrolling.until === null) scrolling.until = at
  if (streamingSession !== null) {
    streamingSession = null
    streamingUntil = at
  }
}

export function flushDroppedFrames(): void {
  clearTimeout(flushTimer)
  flushTimer = undefined
  const { scroll, stream, tags: session } = dropped
  if (scroll === 0 && stream === 0) return
  Object.assign(dropped, { scroll: 0, stream: 0, tags: null })
  const end = Date.now()
  recordTiming({
    name: DROPPED_FRAMES.name,
    op: DROPPED_FRAMES.op,
    start: end - 1,
    end,
    attributes: {
      ...session,
      [DROPPED_FRAMES.scroll]: scroll,
      [DROPPED_FRAMES.stream]: stream
    }
  })
}

function countLongFrame({ startTime, duration }: PerformanceEntry): void {
  const end = startTime + duration
  const isWithin = ({ from, until }: FrameWindow) => from <= end && (until ?? end) >= startTime
  const missed = Math.round(duration / FRAME_MS) - 1
  const isScrolled = scrolling !== null && isWithin(scrolling)
  const isStreamed =
    countedSession !== null && isWithin({ from: streamingFrom, until: streamingUntil })
  if (missed <= 0 || (!isScrolled && !isStreamed)) return
  dropped.tags ??= tags(isStreamed ? countedSession : currentSession())
  if (isScrolled) dropped.scroll += missed
  if (isStreamed) dropped.stream += missed
  if (streamingSession === null) scheduleFlush()
}

function hearScroll(): void {
  const now = performance.now()
  if (!scrolling || scrolling.until !== null) scrolling = { from: now, until: null }
  clearTimeout(scrollTimer)
  scrollTimer = setTimeout(endScrolling, SCROLL_END_MS)
}

function endScrolling(): void {
  if (scrolling) scrolling.until ??= performance.now()
}

function scheduleFlush(): void {
  clearTimeout(flushTimer)
  flushTimer = setTimeout(flushDroppedFrames, FLUSH_DELAY_MS)
}
