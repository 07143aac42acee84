/**
 * Writes dates in local time by replacing each `%` directive with the result of a small function
 * looked up by its letter. Capital and small letters are different directives. An unknown one
 * stays in the text as it is.
 */
const monthNames =
  "January February March April May June July August September October November December".split(" ")
const dayNames = "Sunday Monday Tuesday Wednesday Thursday Friday Saturday".split(" ")
const dayMs = 86_400_000

const two = (value: number): string => String(value).padStart(2, "0")
const weekOf = (date: Date, firstDay: number): number => {
  const start = new Date(date.getFullYear(), 0, 1)
  // Rounded, because a day on which the clocks change has 23 or 25 hours. `setHours` works on a
  // copy and leaves the caller's date alone.
  const dayOfYear = Math.round((new Date(date).setHours(0, 0, 0, 0) - start.getTime()) / dayMs)
  // Days before the first `firstDay` of the year are in week 0. 1 January 2024 was a Monday:
  // counted from Monday it gives 7 / 7 = 1, from Sunday 6 / 7, which is 0.
  return Math.floor((dayOfYear + 7 - ((date.getDay() + 7 - firstDay) % 7)) / 7)
}

const writers: Readonly<Record<string, (date: Date) => string>> = {
  Y: (date) => String(date.getFullYear()),
  y: (date) => two(date.getFullYear() % 100),
  m: (date) => two(date.getMonth() + 1),
  B: (date) => monthNames[date.getMonth()]!,
  b: (date) => monthNames[date.getMonth()]!.slice(0, 3),
  d: (date) => two(date.getDate()),
  e: (date) => String(date.getDate()).padStart(2),
  j: (date) =>
    String(Math.round((date.getTime() - new Date(date.getFullYear(), 0, 0).getTime()) / dayMs)),
  A: (date) => dayNames[date.getDay()]!,
  a: (date) => dayNames[date.getDay()]!.slice(0, 3),
  w: (date) => String(date.getDay()),
  U: (date) => two(weekOf(date, 0)),
  W: (date) => two(weekOf(date, 1)),
  H: (date) => two(date.getHours()),
  // Midnight and noon both leave 0, which is written as 12.
  I: (date) => two(date.getHours() % 12 || 12),
  M: (date) => two(date.getMinutes()),
  S: (date) => two(date.getSeconds()),
  L: (date) => String(date.getMilliseconds()).padStart(3, "0"),
  p: (date) => (date.getHours() < 12 ? "AM" : "PM"),
  x: (date) => `${date.getMonth() + 1}/${date.getDate()}/${date.getFullYear()}`,
  X: (date) => `${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`,
  "%": () => "%"
}

/** Writes a date by a format such as "%Y-%m-%d". */
export const writeDate = (format: string, date: Date): string =>
  format.replaceAll(/%-?([a-z%])/gi, (found, letter: string) => {
    const written = Object.hasOwn(writers, letter) ? writers[letter]!(date) : found
    // Takes off one leading zero or blank, but not the last character: "05" becomes "5", "00"
    // becomes "0".
    return found.startsWith("%-") ? written.replace(/^[0\s](?=.)/, "") : written
  })
