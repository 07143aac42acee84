/** The last moment that a date can hold. */
const LATEST_MS = 8.64e15

/** Records for pages carry times as text. One wrong number must not cost the whole list, so it is cut. */
export const isoTime = (ms: number): string =>
  new Date(Math.min(LATEST_MS, Math.max(-LATEST_MS, ms)) || 0).toISOString()

export const isoTimeOrNull = (ms: number | null | undefined): string | null =>
  ms == null ? null : isoTime(ms)
