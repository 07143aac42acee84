import type { TelemetryAttributes } from "#shared/desktop/telemetry/index.ts"
import { getDesktopAPI } from "../../../../base/desktop-api/index.ts"
import { recordGauge, recordTiming } from "../../../../base/telemetry/index.ts"
import { entryPageOfPath } from "./sessions.ts"

/** What a paint mark's detail may say: texts of a short list, and nothing that anybody has written. */
const PAINT_MARK_ATTRIBUTES = { surface: "surface" } as const

const PAINT_MARKS: ReadonlySet<string> = new Set(["chat.painted"])

/**
 * Records how long the start took until people saw something, and what they saw. Gives the function that ends it:
 * from the first move to another page on, nothing belongs to the start.
 */
export function observeColdStart(): () => void {
  const entryPage = entryPageOfPath(location.pathname)
  const record = (name: string, end: number, attributes: TelemetryAttributes = {}): void =>
    recordTiming({
      name,
      op: "ui.cold_start",
      start: performance.timeOrigin,
      end,
      attributes: { "entry.page": entryPage, ...attributes }
    })
  const observer = new PerformanceObserver((list) => {
    for (const entry of list.getEntries()) {
      const { entryType, name, startTime } = entry
      if (entryType === "paint" || PAINT_MARKS.has(name)) {
        record(name, performance.timeOrigin + startTime, markAttributes(entry))
      }
    }
  })
  observer.observe({ type: "paint", buffered: true })
  observer.observe({ type: "mark", buffered: true })
  void recordLaunch()
  return () => observer.disconnect()
}

export function markAttributes(entry: PerformanceEntry): TelemetryAttributes {
  const detail = (entry as PerformanceMark).detail as unknown
  if (entry.entryType !== "mark" || typeof detail !== "object" || detail === null) return {}
  return Object.fromEntries(
    Object.values(PAINT_MARK_ATTRIBUTES).flatMap((key) => {
      const value = (detail as Readonly<Record<string, unknown>>)[key]
      return typeof value === "string" ? [[key, value]] : []
    })
  )
}

/** The main process has begun long before the page, and tells it once. */
async function recordLaunch(): Promise<void> {
  const start = await getDesktopAPI()?.takeColdStart()
  if (!start) return
  const moments = { "launch.window_shown": start.windowShown, "launch.loaded": start.webViewLoaded }
  for (const [name, ms] of Object.entries(moments)) {
    if (ms !== null) recordGauge(name, ms, { unit: "millisecond" })
  }
}
