const MINUTE_MS = 60_000
const HOUR_MINUTES = 60
const DAY_MINUTES = 24 * HOUR_MINUTES

/** How long ago something was, in minutes at least: "2 hours ago". */
export function formatSince(timeMs: number, nowMs: number, locale: string): string {
  const minutes = Math.max(1, Math.round((nowMs - timeMs) / MINUTE_MS))
  const format = new Intl.RelativeTimeFormat(locale, { numeric: "auto" })
  if (minutes < HOUR_MINUTES) return format.format(-minutes, "minute")
  if (minutes < DAY_MINUTES) return format.format(-Math.round(minutes / HOUR_MINUTES), "hour")
  return format.format(-Math.round(minutes / DAY_MINUTES), "day")
}

/** The same in whole days: "today", "yesterday", "12 days ago". */
export function formatDaysAgo(timeMs: number, nowMs: number, locale: string): string {
  const days = Math.max(0, Math.floor((nowMs - timeMs) / (DAY_MINUTES * MINUTE_MS)))
  return new Intl.RelativeTimeFormat(locale, { numeric: "auto" }).format(-days, "day")
}
