/** The parts of a written date. Longer ones come first. */
const tokens = /YYYY|YY|MMMM|MMM|MM|M|DD|D|Do|HH|H|hh|h|mm|m|ss|s|SSS|A|a|X|x|\[([^\]]*)\]/g
const patterns: Readonly<Record<string, string>> = {
  YYYY: "(\\d{4})",
  YY: "(\\d{2})",
  MMMM: "([a-z]+)",
  MMM: "([a-z]+)",
  MM: "(\\d{2})",
  M: "(\\d{1,2})",
  DD: "(\\d{2})",
  D: "(\\d{1,2})",
  Do: "(\\d{1,2})(?:st|nd|rd|th)",
  HH: "(\\d{2})",
  H: "(\\d{1,2})",
  hh: "(\\d{2})",
  h: "(\\d{1,2})",
  mm: "(\\d{2})",
  m: "(\\d{1,2})",
  ss: "(\\d{2})",
  s: "(\\d{1,2})",
  SSS: "(\\d{3})",
  A: "(am|pm)",
  a: "(am|pm)",
  X: "(\\d+(?:\\.\\d{1,3})?)",
  x: "(\\d+)"
}
const months = "jan feb mar apr may jun jul aug sep oct nov dec".split(" ")

/** What a pattern takes as it stands. */
const plain = (text: string): string => text.replaceAll(/[^\w\s]/g, String.raw`\$&`)

export type DateReader = (text: string) => Date | undefined

/** Reads dates of one format such as "DD.MM.YYYY HH:mm", in local time. */
export function makeDateReader(format: string): DateReader {
  const names: string[] = []
  let pattern = ""
  let end = 0
  for (const found of format.matchAll(tokens)) {
    pattern += plain(format.slice(end, found.index))
    end = found.index + found[0].length
    if (found[1] === undefined) names.push(found[0])
    pattern += found[1] === undefined ? patterns[found[0]]! : plain(found[1])
  }
  const whole = new RegExp(`^${pattern}${plain(format.slice(end))}$`, "i")
  return (text) => {
    const found = whole.exec(text.trim())
    if (!found) return undefined
    const date = makeDate(new Map(names.map((name, index) => [name, found[index + 1]!])))
    // The seconds of a time stamp may go beyond all calendars.
    return Number.isNaN(date?.getTime()) ? undefined : date
  }
}

function makeDate(values: ReadonlyMap<string, string>): Date | undefined {
  const number = (...names: readonly string[]): number | undefined => {
    for (const name of names) if (values.has(name)) return Number(values.get(name))
    return undefined
  }
  const seconds = number("X")
  if (seconds !== undefined) return new Date(seconds * 1000)
  const milliseconds = number("x")
  if (milliseconds !== undefined) return new Date(milliseconds)
  const name = values.get("MMMM") ?? values.get("MMM")
  const month = name ? months.indexOf(name.slice(0, 3).toLowerCase()) : (number("MM", "M") ?? 1) - 1
  const shortYear = number("YY")
  const year = number("YYYY") ?? (shortYear === undefined ? 1970 : 2000 + shortYear)
  const half = (values.get("A") ?? values.get("a"))?.toLowerCase()
  let hours = number("HH", "H", "hh", "h") ?? 0
  if (half) hours = (hours % 12) + (half === "pm" ? 12 : 0)
  const day = number("DD", "D", "Do") ?? 1
  const date = new Date(2000, 0, 1)
  date.setFullYear(year, month, day)
  date.setHours(hours, number("mm", "m") ?? 0, number("ss", "s") ?? 0, number("SSS") ?? 0)
  // The 31st of February would be in March.
  return month >= 0 && date.getMonth() === month && date.getDate() === day ? date : undefined
}
