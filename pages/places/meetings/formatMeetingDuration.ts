import { formatUnit } from "../../base/design-system/index.ts"

const MINUTE_MS = 60_000

/** In words, such as "1 hr 5 min". What was begun counts as a whole minute. */
export function formatMeetingDuration(durationMs: number, locale: string): string {
  const wholeMinutes = Math.max(1, Math.ceil(durationMs / MINUTE_MS))
  const [hours, minutes] = [Math.floor(wholeMinutes / 60), wholeMinutes % 60]
  return [
    ...(hours > 0 ? [formatUnit(hours, "hour", locale)] : []),
    ...(minutes > 0 ? [formatUnit(minutes, "minute", locale)] : [])
  ].join(" ")
}

/** To the second, such as "1h 0m 5s". */
export function formatCompactMeetingDuration(durationSeconds: number): string {
  const seconds = Math.max(0, Math.round(durationSeconds))
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  return [
    ...(hours > 0 ? [`${hours}h`] : []),
    ...(seconds >= 60 ? [`${minutes}m`] : []),
    `${seconds % 60}s`
  ].join(" ")
}
