/*
 * Formats one date three ways: the short time as the visible words, the full date with the time as
 * the tooltip, and the ISO string for machines.
 */
import { useFormatter } from "../../../base/i18n/index.ts"

/** Stands in the margin where the page is wide enough. */
export function SentAt({ date }: { readonly date: Date }) {
  const format = useFormatter()
  return (
    <time
      dateTime={date.toISOString()}
      title={format.dateTime(date, { dateStyle: "full", timeStyle: "short" })}
      className="absolute end-[calc(100%+40px)] top-4.25 hidden text-ui-xs whitespace-nowrap text-subtle select-none @min-[900px]/page:block"
    >
      {format.dateTime(date, { timeStyle: "short" })}
    </time>
  )
}
