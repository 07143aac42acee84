type DateStart = "day" | "month" | "year"

const known = new Map<string, DateStart>()

/** What comes first in a date, in a language and region such as "de-AT". */
export function getDateStart(locale: string): DateStart {
  let start = known.get(locale)
  if (!start) {
    const parts = new Intl.DateTimeFormat(locale).formatToParts()
    const first = parts.find(({ type }) => /^(?:day|month|year)$/.test(type))
    start = (first?.type as DateStart | undefined) ?? "day"
    known.set(locale, start)
  }
  return start
}
