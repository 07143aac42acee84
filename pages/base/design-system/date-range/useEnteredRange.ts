/*
 * Keeps one range in three forms: the dates, a time for each side, and the texts of the two
 * fields. Pressing a day or changing a time builds a new range and rewrites all three from it.
 * Typing goes the other way: the text stays as typed, and the range follows once it can be read.
 */
import { useState } from "react"
import {
  atTime,
  END_OF_DAY,
  formatDateTimeInput,
  getNextSelectedDateRange,
  getTimeOfDay,
  parseDateTimeInput,
  START_OF_DAY,
  type TimeOfDay
} from "./calendarSelection.ts"
import type { DateTimeRange } from "./dateRange.ts"

export type Side = "from" | "to"

/** A range that people press in a calendar or type: each way shows what came in by the others. */
export function useEnteredRange(initialRange: DateTimeRange, currentDate: Date) {
  const [selectedRange, setSelectedRange] = useState<DateTimeRange>(initialRange)
  const [times, setTimes] = useState<Readonly<Record<Side, TimeOfDay>>>({
    from: initialRange.from ? getTimeOfDay(initialRange.from) : START_OF_DAY,
    to: initialRange.to ? getTimeOfDay(initialRange.to) : END_OF_DAY
  })
  const [texts, setTexts] = useState<Readonly<Record<Side, string>>>({
    from: formatDateTimeInput(initialRange.from),
    to: formatDateTimeInput(initialRange.to)
  })

  // A first press gives a start only, so the end's text is emptied while its time is kept.
  const show = (range: DateTimeRange) => {
    const { from, to } = range
    setSelectedRange(range)
    setTimes({
      from: from ? getTimeOfDay(from) : times.from,
      to: to ? getTimeOfDay(to) : times.to
    })
    setTexts({
      from: from ? formatDateTimeInput(from) : texts.from,
      to: formatDateTimeInput(to)
    })
  }
  const pressDay = (pressedDay: Date) =>
    show(
      getNextSelectedDateRange({
        previous: selectedRange,
        pressedDay,
        fromTime: START_OF_DAY,
        toTime: END_OF_DAY,
        currentDate
      })
    )
  const changeTime = (side: Side, time: TimeOfDay) => {
    // The browser gives nothing while half a time stands there.
    if (!time) return
    const day = selectedRange[side]
    // Without a day there is no instant to move, so only the time is stored.
    if (day) show({ ...selectedRange, [side]: atTime(day, time) })
    else setTimes({ ...times, [side]: time })
  }
  const changeText = (side: Side, text: string) => {
    const nextTexts = { ...texts, [side]: text }
    setTexts(nextTexts)
    const parsed = {
      from: parseDateTimeInput(nextTexts.from, currentDate),
      to: parseDateTimeInput(nextTexts.to, currentDate)
    }
    const date = parsed[side]
    // While this side cannot be read, as with "2026-06-", the last range and times stay.
    if (!date) return
    // Both sides are read from their texts, so an end whose text is empty is missing from the
    // range.
    setSelectedRange({ from: parsed.from ?? undefined, to: parsed.to ?? undefined })
    setTimes({ ...times, [side]: getTimeOfDay(date) })
  }
  return { selectedRange, times, texts, pressDay, changeTime, changeText }
}
