import { recordTiming } from "../../../../base/telemetry/index.ts"
import { describeTarget } from "./describeTarget.ts"
import { eventTimings } from "./eventTimings.ts"
import { sessionAt, tags } from "./sessions.ts"

/** From here on people feel that an answer is late. */
const SLOW_MS = 200

/** Records what people did and the page answered late. */
export function observeSlowInteractions(): () => void {
  const observer = new PerformanceObserver((list) =>
    recordSlowInteractions(list.getEntries() as PerformanceEventTiming[])
  )
  observer.observe({ ...eventTimings(SLOW_MS), buffered: true })
  return () => observer.disconnect()
}

/** A press gives several events, of which the longest is what somebody has waited for. */
export function recordSlowInteractions(entries: readonly PerformanceEventTiming[]): void {
  const longest = new Map<number, PerformanceEventTiming>()
  for (const entry of entries) {
    const { interactionId, duration } = entry
    if (!interactionId) continue
    if (duration > (longest.get(interactionId)?.duration ?? 0)) longest.set(interactionId, entry)
  }
  for (const entry of longest.values()) {
    const { name, target, startTime, duration, processingStart, processingEnd } = entry
    const start = performance.timeOrigin + startTime
    recordTiming({
      name: `${name} ${describeTarget(target)}`,
      op: "ui.interaction.slow",
      start,
      end: start + duration,
      attributes: {
        ...tags(sessionAt(startTime)),
        "ui.input_delay_ms": processingStart - startTime,
        "ui.processing_ms": processingEnd - processingStart,
        "ui.presentation_delay_ms": startTime + duration - processingEnd
      }
    })
  }
}
