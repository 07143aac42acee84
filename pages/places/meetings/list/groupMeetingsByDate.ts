/*
 * Sorts meetings into days by their start, or by their planned time if they have not begun. The
 * formatted date is the key of a day, so locale and local time zone decide where one ends.
 */
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"

/** Of meetings without a date. */
const NULL_DATE_KEY = "undated"

export interface MeetingDay {
  readonly key: string
  readonly date: Date | null
  readonly meetings: readonly MeetingSummary[]
}

type Dated = Pick<MeetingSummary, "scheduledAt" | "startedAt">

export const getMeetingDate = ({ startedAt, scheduledAt }: Dated): Date | null =>
  startedAt ?? scheduledAt

/** By the user's own days, the latest first. */
export function groupMeetingsByDate({
  meetings,
  locale
}: {
  readonly meetings: readonly MeetingSummary[]
  readonly locale: string
}): readonly MeetingDay[] {
  const format = new Intl.DateTimeFormat(locale, {
    year: "numeric",
    month: "2-digit",
    day: "2-digit"
  })
  const days = Map.groupBy(meetings, (meeting) => {
    const date = getMeetingDate(meeting)
    return date ? format.format(date) : NULL_DATE_KEY
  })
  // A group holds at least one meeting, so its first exists. Two missing dates subtract to NaN,
  // which compareDates turns into 0, and they keep their order.
  return [...days]
    .map(([key, found]) => ({
      key,
      date: getMeetingDate(found[0]!),
      meetings: found.toSorted((a, b) => compareDates(getMeetingDate(a), getMeetingDate(b)))
    }))
    .toSorted((a, b) => compareDates(a.date, b.date))
}

/** Nothing stands behind everything else. */
const compareDates = (one: Date | null, other: Date | null): number =>
  (other?.getTime() ?? Number.NEGATIVE_INFINITY) - (one?.getTime() ?? Number.NEGATIVE_INFINITY) || 0
