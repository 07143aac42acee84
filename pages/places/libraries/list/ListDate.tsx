import { useFormatter, useNow } from "../../../base/i18n/index.ts"

const minuteMs = 60_000
const dayMs = 86_400_000

/** So people say when something was: "yesterday", but not "16 days ago". */
export const isRecent = (date: Date, now: Date): boolean =>
  Math.floor(Math.abs(now.getTime() - date.getTime()) / dayMs) <= 2

export function ListDate({ date }: { readonly date: Date }) {
  const format = useFormatter()
  const now = useNow({ updateInterval: minuteMs })
  return (
    <time dateTime={date.toISOString()} className="text-muted">
      {isRecent(date, now)
        ? // Seconds would be wrong a moment later, and the service's clock may be ahead.
          format.relativeTime(date, now.getTime() - date.getTime() < minuteMs ? date : now)
        : format.dateTime(date, { dateStyle: "medium" })}
    </time>
  )
}
