/** The parts of a written date. Longer ones come first. */
const parts = /YYYY|YY|MMMM|MMM|MM|M|DD|Do|D|HH|H|hh|h|mm|m|ss|s|SSS|A|a|X|x|\[[^\]]*\]/g
const patterns: Readonly<Record<string, RegExp>> = {
  YYYY: /\d{4}/y,
  YY: /\d{2}/y,
  MMMM: /[a-z]+/y,
  MMM: /[a-z]+/y,
  MM: /\d{2}/y,
  M: /\d{1,2}/y,
  DD: /\d{2}/y,
  Do: /\d{1,2}(?:st|nd|rd|th)/y,
  D: /\d{1,2}/y,
  HH: /\d{2}/y,
  H: /\d{1,2}/y,
  hh: /\d{2}/y,
  h: /\d{1,2}/y,
  mm: /\d{2}/y,
  m: /\d{1,2}/y,
  ss: /\d{2}/y,
  s: /\d{1,2}/y,
  SSS: /\d{3}/y,
  A: /am|pm/y,
  a: /am|pm/y,
  X: /\d+(?:\.\d{1,3})?/y,
  x: /\d+/y
}
const months = "jan feb mar apr may jun jul aug sep oct nov dec".split(" ")

export type DateReader = (text: string) => Date | undefined

/**
 * Reads dates of one format such as "DD.MM.YYYY HH:mm", in local time. It goes on from part to part: one
 * pattern for the whole format would try every way to share digits between the parts.
 */
export function makeDateReader(format: string): DateReader {
  const steps: { readonly plain: string; readonly name?: string }[] = []
  let end = 0
  for (const { 0: name, index } of format.matchAll(parts)) {
    steps.push({ plain: format.slice(end, index).toLowerCase() })
    // What stands in brackets is meant as it is.
    steps.push(
      name.startsWith("[") ? { plain: name.slice(1, -1).toLowerCase() } : { plain: "", name }
    )
    end = index + name.length
  }
  steps.push({ plain: format.slice(end).toLowerCase() })
  return (text) => {
    const written = text.trim().toLowerCase()
    const values = new Map<string, string>()
    let at = 0
    for (const { plain, name } of steps) {
      if (!written.startsWith(plain, at)) return undefined
      at += plain.length
      if (!name) continue
      const pattern = patterns[name]!
      pattern.lastIndex = at
      const value = pattern.exec(written)?.[0]
      if (!value) return undefined
      values.set(name, value)
      at += value.length
    }
    const date = at === written.length ? makeDate(values) : undefined
    // The seconds of a time stamp may go beyond all calendars.
    return Number.isNaN(date?.getTime()) ? undefined : date
  }
}

function makeDate(values: ReadonlyMap<string, string>): Date | undefined {
  const number = (...names: readonly string[]): number | undefined => {
    for (const name of names) if (values.has(name)) return Number.parseFloat(values.get(name)!)
    return undefined
  }
  const seconds = number("X")
  if (seconds !== undefined) return new Date(seconds * 1000)
  const milliseconds = number("x")
  if (milliseconds !== undefined) return new Date(milliseconds)
  const name = values.get("MMMM") ?? values.get("MMM")
  const month = name ? months.indexOf(name.slice(0, 3)) : (number("MM", "M") ?? 1) - 1
  const shortYear = number("YY")
  const year = number("YYYY") ?? (shortYear === undefined ? 1970 : 2000 + shortYear)
  const half = values.get("A") ?? values.get("a")
  let hours = number("HH", "H", "hh", "h") ?? 0
  if (half) hours = (hours % 12) + (half === "pm" ? 12 : 0)
  const day = number("DD", "D", "Do") ?? 1
  const date = new Date(2000, 0, 1)
  date.setFullYear(year, month, day)
  date.setHours(hours, number("mm", "m") ?? 0, number("ss", "s") ?? 0, number("SSS") ?? 0)
  // The 31st of February would be in March.
  return month >= 0 && date.getMonth() === month && date.getDate() === day ? date : undefined
}
