import { endOfDay } from "date-fns/endOfDay"
import { startOfDay } from "date-fns/startOfDay"
import { DAY } from "../duration/formatDuration.ts"

export const DAY_IN_MS = DAY

/** Two instants. While somebody chooses them, either may be missing. */
export interface DateTimeRange {
  readonly from?: Date | undefined
  readonly to?: Date | undefined
}

export interface WholeDateTimeRange {
  readonly from: Date
  readonly to: Date
}

export interface DateRangeBounds {
  /** The first and the last day that can be chosen. */
  readonly minDate?: Date | undefined
  readonly maxDate?: Date | undefined
  readonly maxRangeDays?: number | undefined
}

export type DateRangeError =
  | { readonly type: "invalid" }
  | { readonly type: "outOfBounds" }
  | { readonly type: "maxRangeExceeded"; readonly maxRangeDays: number }

export function getDateTimeRangeValidationError({
  dateTimeRange,
  minDate,
  maxDate,
  maxRangeDays
}: DateRangeBounds & {
  readonly dateTimeRange: DateTimeRange | undefined
}): DateRangeError | null {
  const { from, to } = dateTimeRange ?? {}
  if (!from || !to || from >= to) return { type: "invalid" }
  const isWithin = (date: Date) => isDateWithinCalendarBounds(date, { minDate, maxDate })
  if (!isWithin(from) || !isWithin(to)) return { type: "outOfBounds" }
  const isTooLong =
    maxRangeDays !== undefined && to.getTime() - from.getTime() > maxRangeDays * DAY_IN_MS
  return isTooLong ? { type: "maxRangeExceeded", maxRangeDays } : null
}

function isDateWithinCalendarBounds(date: Date, { minDate, maxDate }: DateRangeBounds): boolean {
  return (!minDate || date >= startOfDay(minDate)) && (!maxDate || date <= endOfDay(maxDate))
}

/** Without the time zone in which they were chosen. Nothing while an end is missing. */
export function fromPickerDateRange({ from, to }: DateTimeRange): WholeDateTimeRange | null {
  return from && to ? { from: new Date(from.getTime()), to: new Date(to.getTime()) } : null
}

export function isRangeSelected(range: DateTimeRange, current: DateTimeRange): boolean {
  return (
    range.from?.getTime() === current.from?.getTime() &&
    range.to?.getTime() === current.to?.getTime()
  )
}

export interface PresetSelection {
  readonly currentFrom: Date | undefined
  readonly currentTo: Date | undefined
  /** What the preset gives now. */
  readonly currentPresetRange: DateTimeRange
  readonly presetLabel: string
  readonly selectedPresetLabel: string | undefined
  /** What it gave when it was chosen. */
  readonly selectedPresetRange: DateTimeRange | undefined
}

/** "The last two days" stays chosen while time goes on. */
export function isDateRangePresetSelected({
  currentFrom,
  currentTo,
  currentPresetRange,
  presetLabel,
  selectedPresetLabel,
  selectedPresetRange
}: PresetSelection): boolean {
  const current = { from: currentFrom, to: currentTo }
  if (!currentFrom && !currentTo) return false
  const isRemembered = presetLabel === selectedPresetLabel && selectedPresetRange !== undefined
  return (
    (isRemembered && isRangeSelected(selectedPresetRange, current)) ||
    isRangeSelected(currentPresetRange, current)
  )
}
