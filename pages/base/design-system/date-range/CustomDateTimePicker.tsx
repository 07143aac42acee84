/*
 * Lets two days with their times be entered by calendar, typed text or time fields, and hands the
 * range out on submit. The outer component first turns all dates into ones that read as clocks in
 * the given time zone do. The inner one draws what `useEnteredRange` holds and passes each input
 * back to it. The range is checked anew on each render, and while there is an error it cannot be
 * applied.
 */
import { useState } from "react"
import { TZDate, type DateRange } from "react-day-picker"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoInput } from "../input/SivoInput.tsx"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { isFromTimeAfterToTime } from "./calendarSelection.ts"
import {
  getDateTimeRangeValidationError,
  type DateRangeBounds,
  type DateTimeRange
} from "./dateRange.ts"
import { SivoCalendar } from "./SivoCalendar.tsx"
import { useEnteredRange } from "./useEnteredRange.ts"

export interface CustomDateTimePickerProps extends DateRangeBounds {
  /** What is chosen now. */
  readonly initialRange: DateTimeRange
  /** In which days begin and end. */
  readonly timeZone: string
  /**
   * Marked as today, and its month is the one first shown where no start is chosen.
   */
  readonly currentDate: Date
  /**
   * The type still allows a missing end, so the receiver has to check for both.
   */
  readonly onApply: (range: DateTimeRange) => void
}

/** Two days with their times, from the calendar or typed. */
export function CustomDateTimePicker({
  initialRange,
  timeZone,
  currentDate,
  minDate,
  maxDate,
  ...pickerProps
}: CustomDateTimePickerProps) {
  // All that is read of a date from here on is what clocks say in that time zone.
  const inZone = (date: Date | undefined) => date && new TZDate(date.getTime(), timeZone)
  // The moments stay the same, only the reading changes: 23:30 UTC on 31 January is 00:30 on 1
  // February in Oslo, so the calendar marks the first. Missing dates stay undefined.
  return (
    <ZonedDateTimePicker
      {...pickerProps}
      initialRange={{ from: inZone(initialRange.from), to: inZone(initialRange.to) }}
      timeZone={timeZone}
      currentDate={new TZDate(currentDate.getTime(), timeZone)}
      minDate={inZone(minDate)}
      maxDate={inZone(maxDate)}
    />
  )
}

function ZonedDateTimePicker({
  initialRange,
  timeZone,
  currentDate,
  onApply,
  ...bounds
}: CustomDateTimePickerProps) {
  const t = useUiTranslations("Ui.components.datePicker")
  // Only for the preview in the calendar. It never enters the range that is applied.
  const [hoveredDate, setHoveredDate] = useState<Date>()
  const { selectedRange, times, texts, pressDay, changeTime, changeText } = useEnteredRange(
    initialRange,
    currentDate
  )

  const { from, to } = selectedRange
  // Any error turns the button off, but its message is shown only once both ends are there, so
  // nobody is told off halfway.
  const error = getDateTimeRangeValidationError({ dateTimeRange: selectedRange, ...bounds })
  // Marks both time fields, since either of them may be the one to change.
  const isReversed = isFromTimeAfterToTime(selectedRange, times.from, times.to)
  // True between the first and the second press in the calendar.
  const isExpectingEnd = from !== undefined && to === undefined
  // `before` and `after` leave out the day itself, so the days of `minDate` and `maxDate` can
  // still be pressed.
  const disabledDays = [
    ...(bounds.minDate ? [{ before: bounds.minDate }] : []),
    ...(bounds.maxDate ? [{ after: bounds.maxDate }] : [])
  ]
  return (
    <form
      className="flex w-72 flex-col gap-3"
      onSubmit={(event) => {
        // Otherwise the browser would send the form and load the page anew.
        event.preventDefault()
        // Checked here as well, so that it does not rest on the button alone.
        if (!error) onApply(selectedRange)
      }}
    >
      <SivoCalendar
        timeZone={timeZone}
        today={currentDate}
        defaultMonth={from ?? currentDate}
        selected={toShownRange(selectedRange, isExpectingEnd ? hoveredDate : undefined)}
        onSelect={(_, pressedDay) => {
          // The range that the calendar works out is ignored: it starts from `selected`, which may
          // hold the previewed day. Only the pressed day counts, and the preview waits for the
          // pointer to enter a day again.
          setHoveredDate(undefined)
          pressDay(pressedDay)
        }}
        onDayMouseEnter={(day) => setHoveredDate(day)}
        onDayMouseLeave={() => setHoveredDate(undefined)}
        disabled={disabledDays}
      />
      <div className="grid grid-cols-[auto_minmax(0,1fr)_auto] items-center gap-1.5">
        {(["from", "to"] as const).map((side) => (
          <div key={side} className="contents">
            <span className="text-muted">{t(side)}</span>
            <SivoInput
              dir="ltr"
              aria-label={t(side)}
              placeholder="2026-01-31 08:00"
              value={texts[side]}
              onChange={(event) => changeText(side, event.target.value)}
            />
            <SivoInput
              type="time"
              aria-label={t(`${side}Time`)}
              aria-invalid={isReversed || undefined}
              value={times[side]}
              onChange={(event) => changeTime(side, event.target.value)}
              className="w-20 px-2 [&::-webkit-calendar-picker-indicator]:hidden"
            />
          </div>
        ))}
      </div>
      {error && from && to && (
        <SivoTypographyP size="xs" variant="destructive" role="alert">
          {error.type === "maxRangeExceeded"
            ? t("errors.maxRangeExceeded", { days: error.maxRangeDays })
            : t(`errors.${error.type}`)}
        </SivoTypographyP>
      )}
      <SivoButton type="submit" isDisabled={error !== null}>
        {t("apply")}
      </SivoButton>
    </form>
  )
}

/** While the end is missing, the range goes up to the day under the pointer. */
function toShownRange({ from, to }: DateTimeRange, hovered: Date | undefined): DateRange {
  // With both ends chosen, the caller passes no hovered day, and the range is shown as it is.
  if (!from || !hovered) return { from, to }
  // Keeps the earlier day first. With a start on the 10th, hovering the 7th shows 7 to 10, and
  // hovering the 14th shows 10 to 14.
  return hovered < from ? { from: hovered, to: from } : { from, to: hovered }
}
