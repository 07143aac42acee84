const DAY = 24 * 60 * 60 * 1000

/** Goes on with numbers on the line through them. Each cell shows up to 15 digits. */
export function continueNumbers(
  numbers: readonly number[],
  count: number,
  stepOfOne: number
): readonly number[] {
  const places = numbers.map((_, place) => place)
  const [middle, mean] = [meanOf(places), meanOf(numbers)]
  const spread = sumOf(places.map((place) => (place - middle) ** 2))
  const common = sumOf(numbers.map((number, place) => (place - middle) * (number - mean)))
  const step = spread === 0 ? stepOfOne : common / spread
  return Array.from({ length: count }, (_, index) =>
    Number((mean + step * (numbers.length + index - middle)).toPrecision(15))
  )
}

const sumOf = (numbers: readonly number[]): number => numbers.reduce((sum, one) => sum + one, 0)
const meanOf = (numbers: readonly number[]): number => sumOf(numbers) / numbers.length

/**
 * Goes on with days that are whole months apart, such as the first or the last of each. Null for others.
 * `firstDay` is 1 January 1970 as the workbook counts days, and `stepOfOne` how many months follow a single day: none
 * where its format shows the day.
 */
export function continueMonths(
  days: readonly number[],
  count: number,
  firstDay: number,
  stepOfOne = 0
): readonly number[] | null {
  if (!days.every(Number.isInteger)) return null
  const dates = days.map((day) => new Date((day - firstDay) * DAY))
  const months = dates.map((date) => date.getUTCFullYear() * 12 + date.getUTCMonth())
  const step = months.length === 1 ? stepOfOne : months[1]! - months[0]!
  const isEven = months.every((month, place) => month === months[0]! + step * place)
  const day = findCommonDay(dates)
  if (step === 0 || !isEven || day === null) return null
  return Array.from({ length: count }, (_, index) => {
    const month = months.at(-1)! + step * (index + 1)
    const [year, monthOfYear] = [Math.floor(month / 12), month % 12]
    const lastDay = new Date(Date.UTC(year, monthOfYear + 1, 0)).getUTCDate()
    return Date.UTC(year, monthOfYear, Math.min(day, lastDay)) / DAY + firstDay
  })
}

function findCommonDay(dates: readonly Date[]): number | null {
  const day = dates[0]!.getUTCDate()
  if (dates.every((date) => date.getUTCDate() === day)) return day
  return dates.every((date) => new Date(date.getTime() + DAY).getUTCDate() === 1) ? 31 : null
}
