/** Five fields: minute, hour, day of month, month and day of week. */
const RANGES = [
  [0, 59],
  [0, 23],
  [1, 31],
  [1, 12],
  [0, 7]
] as const

/** Leap days come up to eight years apart. */
const MAX_DAYS = 366 * 9

/** The next time that a rule names, in this machine's own time; `undefined` when there is none. */
export function nextCronTime(rule: string, after: number): number | undefined {
  const texts = rule.trim().split(/\s+/)
  const fields = RANGES.map(([from, to], index) => readField(texts[index] ?? "", from, to))
  const [minutes, hours, days, months, weekdays] = fields
  if (texts.length !== 5 || !minutes || !hours || !days || !months || !weekdays) return undefined
  // With both given, either is enough.
  const isAnyDay = texts[2] === "*" || texts[4] === "*"

  const start = new Date(after + 60_000)
  start.setSeconds(0, 0)
  for (let day = 0; day < MAX_DAYS; day++) {
    const date = new Date(start.getFullYear(), start.getMonth(), start.getDate() + day)
    const inMonth = days.has(date.getDate())
    const inWeek = weekdays.has(date.getDay()) || (date.getDay() === 0 && weekdays.has(7))
    const isNamed = isAnyDay ? inMonth && inWeek : inMonth || inWeek
    if (!isNamed || !months.has(date.getMonth() + 1)) continue
    for (const hour of hours) {
      for (const minute of minutes) {
        const time = new Date(date).setHours(hour, minute)
        if (time >= start.getTime()) return time
      }
    }
  }
  return undefined
}

/** Its values in their order, from parts such as "5", "1-5" and "0-30/10". */
function readField(text: string, from: number, to: number): ReadonlySet<number> | undefined {
  const values = new Set<number>()
  for (const part of text.split(",")) {
    const [, only, last, step] = /^(\*|\d+)(?:-(\d+))?(?:\/(\d+))?$/.exec(part) ?? []
    if (only === undefined) return undefined
    const first = only === "*" ? from : Number(only)
    const isOpen = only === "*" || (step !== undefined && last === undefined)
    const end = last === undefined ? (isOpen ? to : first) : Number(last)
    if (first < from || end > to || first > end || step === "0") return undefined
    for (let value = first; value <= end; value += Number(step ?? 1)) values.add(value)
  }
  return new Set([...values].toSorted((one, other) => one - other))
}
