/*
 * Writes a serial day number as a date or time by the letters of one format section. The code is
 * cut into pieces, equal letters are joined, and the time is rounded to the finest part shown
 * before a UTC date is made of it. The parts are then written from left to right, since the letter
 * before helps to decide whether "m" is a month or a minute.
 */
import { type FormatPiece, readFormatCode } from "./readFormatCode.ts"

export const MONTHS: readonly string[] = [
  "January",
  "February",
  "March",
  "April",
  "May",
  "June",
  "July",
  "August",
  "September",
  "October",
  "November",
  "December"
]

export const WEEKDAYS: readonly string[] = [
  "Sunday",
  "Monday",
  "Tuesday",
  "Wednesday",
  "Thursday",
  "Friday",
  "Saturday"
]

const DAY_MS = 86_400_000
/** 31 December 9999. */
const LAST_DAY = 2_958_465
/** The day between the two systems. */
const DAYS_TO_1904 = 1462

export function isDateSection(sectionCode: string): boolean {
  return readFormatCode(sectionCode).some(
    ({ kind, text }) =>
      (kind === "code" && /[ymdhs]/i.test(text)) || (kind === "bracket" && ELAPSED.test(text))
  )
}

/** Time since the day 0, such as "[h]". */
const ELAPSED = /^(h+|m+|s+)$/i

/** Nothing for a number that is no date. */
export function formatDateSection(
  value: number,
  sectionCode: string,
  date1904 = false
): string | undefined {
  const serial = date1904 ? value + DAYS_TO_1904 : value
  // Put as a negation so that NaN is refused too. Times within the last day still pass.
  if (!(value >= 0 && serial < LAST_DAY + 1)) return undefined
  const parts = joinLetters(readFormatCode(sectionCode))
  const fraction = parts.find(({ text }) => /^\.0+$/.test(text))?.text.length ?? 1
  // ".00" has three characters, so the unit is 10 ms; without a fraction it is a whole second.
  // Rounding the time before it is split lets 59.6 seconds carry into the next minute.
  const unit = 1000 / 10 ** Math.min(3, fraction - 1)
  const time = Math.round((serial * DAY_MS) / unit) * unit
  const date = new Date(time + dayZero(serial))
  const hasHalves = parts.some(({ text }) => HALVES.test(text))
  let last = ""
  return parts
    .map(({ kind, text }, index) => {
      if (kind === "literal") return text
      const letter = text[0]!.toLowerCase()
      if (kind === "bracket") {
        last = letter
        // Elapsed time counts from the file's own day zero, so the 1462 days stay out: 1.5 under
        // "[h]" gives 36 in both systems.
        return ELAPSED.test(text) ? elapsed(date1904 ? value * DAY_MS : time, letter, text) : ""
      }
      if (HALVES.test(text)) return half(text, date)
      if (/^\.0+$/.test(text)) {
        return `.${String(date.getUTCMilliseconds())
          .padStart(3, "0")
          .slice(0, text.length - 1)}`
      }
      if (!/[ymdhs]/.test(letter)) return text
      // "m" is a minute after an hour, as in "h:mm", or before seconds, as in "mm:ss". Punctuation
      // leaves `last` alone, so the ":" between them doesn't matter.
      const next = parts.slice(index + 1).find((part) => /^[ymdhs]/i.test(part.text))
      const isMinute = letter === "m" && (last === "h" || /^s/i.test(next?.text ?? ""))
      last = letter
      if (letter === "h" || letter === "s" || (isMinute && text.length <= 2)) {
        return timePart(date, letter, text.length, hasHalves)
      }
      return datePart(date, letter, text.length)
    })
    .join("")
}

/** In 1900 there was no 29 February, but old workbooks count it as day 60. */
function dayZero(serial: number): number {
  // Day 1 is 1 January 1900 and day 61 is 1 March; days 59 and 60 both come out as 28 February.
  return Date.UTC(1899, 11, serial < 60 ? 31 : 30)
}

const HALVES = /^(am\/pm|a\/p)$/i

/** Equal letters belong together, and so do "AM/PM" and the fraction of a second. */
function joinLetters(pieces: readonly FormatPiece[]): readonly FormatPiece[] {
  const joined: FormatPiece[] = []
  let code = ""
  const endCode = () => {
    // "AM/PM" has to be tried before the letter runs, or its "A" would be taken alone. The last
    // choice takes any other character, so that none is lost.
    for (const [text] of code.matchAll(/am\/pm|a\/p|([a-z])\1*|\.0+|[^]/gi)) {
      joined.push({ kind: "code", text })
    }
    code = ""
  }
  for (const piece of pieces) {
    if (piece.kind === "code") {
      code += piece.text
      continue
    }
    endCode()
    joined.push(piece)
  }
  endCode()
  return joined
}

function elapsed(time: number, letter: string, { length }: string): string {
  const unit = letter === "h" ? 3_600_000 : letter === "m" ? 60_000 : 1000
  return String(Math.floor(time / unit)).padStart(length, "0")
}

function half(text: string, date: Date): string {
  const [morning = "", afternoon = ""] = text.split("/")
  return date.getUTCHours() < 12 ? morning : afternoon
}

function timePart(date: Date, letter: string, count: number, hasHalves: boolean): string {
  const hours = date.getUTCHours()
  // On a 12-hour clock both 0 and 12 show as 12.
  const value =
    letter === "s"
      ? date.getUTCSeconds()
      : letter === "m"
        ? date.getUTCMinutes()
        : hasHalves
          ? hours % 12 || 12
          : hours
  return String(value).padStart(Math.min(2, count), "0")
}

/** One part of a date, from its letter and how often that is repeated. */
export function datePart(date: Date, letter: string, count: number): string {
  if (letter === "y") {
    const year = String(date.getUTCFullYear())
    return count <= 2 ? year.slice(-2) : year
  }
  const isMonth = letter === "m"
  if (count <= 2) {
    const number = isMonth ? date.getUTCMonth() + 1 : date.getUTCDate()
    return String(number).padStart(count, "0")
  }
  const name = isMonth ? MONTHS[date.getUTCMonth()]! : WEEKDAYS[date.getUTCDay()]!
  if (count === 3) return name.slice(0, 3)
  return isMonth && count === 5 ? name.slice(0, 1) : name
}
