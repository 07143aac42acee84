import { continueNumbers } from "./continueSeries.ts"

/** Names of the months or of the days of a week. After the last one comes the first. */
type NameCycle = readonly string[]

const LENGTHS = ["long", "short"] as const
const MONTHS = Array.from({ length: 12 }, (_, month) => Date.UTC(2023, month))
const WEEKDAYS = Array.from({ length: 7 }, (_, day) => Date.UTC(2023, 0, 1 + day))
/** As German spreadsheets write them. */
const GERMAN_MONTHS = "Jan Feb Mrz Apr Mai Jun Jul Aug Sep Okt Nov Dez".split(" ")

const known = new Map<string, readonly NameCycle[]>()

/**
 * Goes on with names of months and days in a language and region, such as "de-AT", or in English. Null for other
 * words. `stepOfOne` is how far it is from a single name to the next.
 */
export function continueNames(
  names: readonly string[],
  count: number,
  stepOfOne: number,
  locale: string
): readonly string[] | null {
  const cycle = getNameCycles(locale).find((one) =>
    names.every((name) => findPlace(one, name) >= 0)
  )
  if (!cycle || names.length === 0) return null
  const places = names.map((name) => findPlace(cycle, name))
  const toPlace = (place: number): number => ((place % cycle.length) + cycle.length) % cycle.length
  const steps = places.slice(1).map((place, index) => toPlace(place - places[index]!))
  const [step = stepOfOne] = steps
  if (steps.some((other) => other !== step)) return null
  return Array.from({ length: count }, (_, index) =>
    likeWritten(cycle[toPlace(places.at(-1)! + step * (index + 1))]!, names.at(-1)!)
  )
}

const ORDINAL = /^(\d+)(st|nd|rd|th)\b/i
const ordinalRules = new Intl.PluralRules("en", { type: "ordinal" })
const ENDINGS: Readonly<Partial<Record<Intl.LDMLPluralRule, string>>> = {
  one: "st",
  two: "nd",
  few: "rd"
}

/** Goes on with "1st" or "3rd quarter". Null for other words. */
export function continueOrdinals(
  texts: readonly string[],
  count: number,
  stepOfOne: number
): readonly string[] | null {
  const numbers = texts.map((text) => Number(ORDINAL.exec(text)?.[1]))
  const [rest, ...others] = texts.map((text) => text.replace(ORDINAL, ""))
  if (numbers.some(Number.isNaN) || others.some((other) => other !== rest)) return null
  return continueNumbers(numbers, count, stepOfOne).map((number) => {
    const next = Math.abs(Math.round(number))
    return `${next}${ENDINGS[ordinalRules.select(next)] ?? "th"}${rest}`
  })
}

const findPlace = (cycle: NameCycle, name: string): number => {
  const folded = name.toLowerCase()
  return cycle.findIndex((one) => one.toLowerCase() === folded)
}

/** People may write "JANUAR", and "Janvier" where the language has no capital. */
function likeWritten(name: string, written: string): string {
  const [first = ""] = written
  if (first === first.toLowerCase()) return name.toLowerCase()
  if (written === written.toUpperCase()) return name.toUpperCase()
  return name.charAt(0).toUpperCase() + name.slice(1)
}

function getNameCycles(locale: string): readonly NameCycle[] {
  let cycles = known.get(locale)
  if (!cycles) {
    const { language } = new Intl.Locale(locale)
    cycles = [...[language, locale, "en"].flatMap(listNames), GERMAN_MONTHS]
    known.set(locale, cycles)
  }
  return cycles
}

/** In full and short, alone and beside a day, where some languages write them otherwise. */
const listNames = (locale: string): readonly NameCycle[] =>
  LENGTHS.flatMap((length) =>
    [undefined, "numeric" as const].flatMap((day) => [
      nameDates(MONTHS, locale, { month: length, day }),
      nameDates(WEEKDAYS, locale, { weekday: length, day })
    ])
  ).flatMap((names) => [names, names.map((name) => name.replace(/\.$/, ""))])

function nameDates(
  dates: readonly number[],
  locale: string,
  options: Intl.DateTimeFormatOptions
): NameCycle {
  const format = new Intl.DateTimeFormat(locale, {
    ...options,
    calendar: "gregory",
    timeZone: "UTC"
  })
  return dates.map((date) => {
    const parts = format.formatToParts(date)
    return parts.find(({ type }) => type === "month" || type === "weekday")?.value ?? ""
  })
}
