const MINUTE_MS = 60_000
const HOUR_MS = 60 * MINUTE_MS
const DAY_MS = 24 * HOUR_MS

type TranslateTime = (
  key: `limit_notice.relative_${"minutes" | "hours_minutes" | "days_hours"}`,
  values: Readonly<Record<string, number>>
) => string

/** How long a limit still holds. `t` knows the texts of the `Chat` namespace. */
export function formatTimeUntilReset(t: TranslateTime, resetAt: Date, now: Date): string {
  const leftMs = resetAt.getTime() - now.getTime()
  // The limit can outlast its moment a little: clocks differ.
  const minutes = Math.max(1, Math.ceil(leftMs / MINUTE_MS))
  if (minutes < HOUR_MS / MINUTE_MS) return t("limit_notice.relative_minutes", { minutes })
  if (minutes < DAY_MS / MINUTE_MS) {
    const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
    return t("limit_notice.relative_hours_minutes", { hours, minutes: rest })
  }
  const hours = Math.ceil(leftMs / HOUR_MS)
  return t("limit_notice.relative_days_hours", { days: Math.floor(hours / 24), hours: hours % 24 })
}
