/** The same failure again says no more than a count. */
const LINE_WINDOW_MS = 60_000

interface LineWindow {
  /** In milliseconds. */
  readonly startedAt: number
  readonly suppressedCount: number
}
export type LineWindows = ReadonlyMap<string, LineWindow>

/** Whether a failure gets a line of its own. Then the count is of those that got none since the last line. */
export function startLine({
  windows,
  key,
  now
}: {
  readonly windows: LineWindows
  readonly key: string
  readonly now: number
}): { readonly windows: LineWindows; readonly suppressedCount: number | null } {
  const { startedAt = -Infinity, suppressedCount = 0 } = windows.get(key) ?? {}
  const isWithin = now - startedAt < LINE_WINDOW_MS
  const next = isWithin
    ? { startedAt, suppressedCount: suppressedCount + 1 }
    : { startedAt: now, suppressedCount: 0 }
  return {
    windows: new Map(windows).set(key, next),
    suppressedCount: isWithin ? null : suppressedCount
  }
}
