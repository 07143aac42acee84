import { parseTime } from "./typedTime.ts"

/** Where the digits of "09:30" stand. */
export const DIGIT_POSITIONS = [0, 1, 3, 4] as const

/** The digit right after the cursor; at the end, the last one. */
export const getDigitIndexForPosition = (position: number): number => {
  const index = DIGIT_POSITIONS.findIndex((place) => place >= position)
  return index === -1 ? DIGIT_POSITIONS.length - 1 : index
}

export const getNextDigitIndex = (index: number): number =>
  Math.min(index + 1, DIGIT_POSITIONS.length - 1)

export interface DigitInput {
  readonly digit: string
  /** Of the selection in the field. */
  readonly start: number
  readonly end: number
  readonly selectedTime: string
}

export interface TimeAfterDigit {
  readonly time: string
  readonly nextDigitIndex: number
}

/** What a typed digit makes of the time. Null where it makes none. */
export function buildTimeAfterDigitInput({
  digit,
  start,
  end,
  selectedTime
}: DigitInput): TimeAfterDigit | null {
  const selected = getSelectedDigits(start, end)
  const target = selected[0]!
  const digits = DIGIT_POSITIONS.map((position) => selectedTime[position]!)
  if (selected.length > 1) for (const index of selected) digits[index] = "0"

  if (target === 0 && digit > "2") {
    // No hour begins with it: it is the whole hour.
    return toResult(["0", digit, ...digits.slice(2)], 2)
  }
  if (target === 0 && digit === "2" && digits[1]! > "3") digits[1] = "0"
  digits[target] = digit
  return toResult(digits, getNextDigitIndex(target))
}

/** After the first digit of an hour something else came than a second one: "1:30" is not 10:30. */
export const endHour = (time: string): string => `0${time[0]}${time.slice(2)}`

function getSelectedDigits(start: number, end: number): number[] {
  const isWithin = (index: number) =>
    DIGIT_POSITIONS[index]! >= start && DIGIT_POSITIONS[index]! < end
  const selected = DIGIT_POSITIONS.flatMap((_, index) => (isWithin(index) ? index : []))
  return selected.length > 0 ? selected : [getDigitIndexForPosition(start)]
}

function toResult(digits: readonly string[], nextDigitIndex: number): TimeAfterDigit | null {
  const time = parseTime(`${digits.slice(0, 2).join("")}:${digits.slice(2).join("")}`)
  return time === null ? null : { time, nextDigitIndex }
}
