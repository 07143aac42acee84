import { format } from "date-fns/format"
import { isSameDay } from "date-fns/isSameDay"
import { isValid } from "date-fns/isValid"
import { parse } from "date-fns/parse"
import { set } from "date-fns/set"
import { startOfDay } from "date-fns/startOfDay"
import type { DateTimeRange, WholeDateTimeRange } from "./dateRange.ts"

/** Hours and minutes, as "08:30". */
export type TimeOfDay = string

export const START_OF_DAY: TimeOfDay = "00:00"
export const END_OF_DAY: TimeOfDay = "23:59"

export const getTimeOfDay = (date: Date): TimeOfDay => format(date, "HH:mm")

export function atTime(day: Date, time: TimeOfDay): Date {
  const [hours = 0, minutes = 0] = time.split(":").map(Number)
  return set(day, { hours, minutes, seconds: 0, milliseconds: 0 })
}

/** The range of two days with times. Today alone goes on until now. */
export function buildTodayInclusiveCalendarSelection(
  fromDate: Date,
  toDate: Date,
  fromTime: TimeOfDay,
  toTime: TimeOfDay,
  currentDate: Date
): WholeDateTimeRange {
  const from = atTime(fromDate, fromTime)
  const to = buildCalendarSelectionEnd(toDate, toTime, currentDate)
  const isTodayOnly = isSameDay(fromDate, currentDate) && isSameDay(toDate, currentDate)
  if (from < to || !isTodayOnly) return { from, to }
  return { from: from < currentDate ? from : startOfDay(currentDate), to: currentDate }
}

/** The last minute of a day counts to its end; of today there is no more than has been. */
function buildCalendarSelectionEnd(toDate: Date, toTime: TimeOfDay, currentDate: Date): Date {
  const end = atTime(toDate, toTime)
  const whole = toTime === END_OF_DAY ? set(end, { seconds: 59, milliseconds: 999 }) : end
  return isSameDay(toDate, currentDate) && whole > currentDate ? currentDate : whole
}

export interface CalendarPress {
  readonly previous: DateTimeRange | undefined
  readonly pressedDay: Date
  readonly fromTime: TimeOfDay
  readonly toTime: TimeOfDay
  readonly currentDate: Date
}

/** The first press begins a range, the second ends it, on whichever side. A third begins anew. */
export function getNextSelectedDateRange({
  previous,
  pressedDay,
  fromTime,
  toTime,
  currentDate
}: CalendarPress): DateTimeRange {
  if (!previous?.from || previous.to) return { from: atTime(pressedDay, fromTime) }
  const [first, last] =
    pressedDay < startOfDay(previous.from)
      ? [pressedDay, previous.from]
      : [previous.from, pressedDay]
  return buildTodayInclusiveCalendarSelection(first, last, fromTime, toTime, currentDate)
}

export function isFromTimeAfterToTime(
  selectedRange: DateTimeRange | undefined,
  fromTime: TimeOfDay,
  toTime: TimeOfDay
): boolean {
  const { from, to } = selectedRange ?? {}
  if (!from || !to || !isSameDay(from, to)) return false
  return atTime(from, fromTime) > atTime(from, toTime)
}

/** The same in every language, and hard to mistake. */
const INPUT_FORMAT = "yyyy-MM-dd HH:mm"

export const formatDateTimeInput = (date: Date | undefined): string =>
  date ? format(date, INPUT_FORMAT) : ""

/** In the time zone of `currentDate`. Nothing while the text is no date. */
export function parseDateTimeInput(text: string, currentDate: Date): Date | null {
  const trimmed = text.trim()
  // A year that is still being typed would be one of the Romans.
  if (!/^\d{4}-\d{1,2}-\d{1,2}(?: \d{1,2}:\d{2})?$/.test(trimmed)) return null
  const date = parse(
    trimmed,
    trimmed.includes(":") ? INPUT_FORMAT : "yyyy-MM-dd",
    startOfDay(currentDate)
  )
  return isValid(date) ? date : null
}
