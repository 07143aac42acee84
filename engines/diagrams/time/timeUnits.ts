export interface TimeUnit {
  /** Sets a time back to the start of its unit, in local time. */
  readonly floor: (date: Date) => void
  readonly offset: (date: Date, count: number) => void
  /** Its position in the next larger unit, and how many make one. */
  readonly field: ((date: Date) => number) | undefined
  readonly cycle: number
  /** Its nominal length. */
  readonly ms: number
}

export type TimeUnitName = "millisecond" | "second" | "minute" | "hour" | "day" | "month" | "year"

const second = 1000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

/** Units of a fixed length move the time; days, months and years move the calendar. */
const move = (ms: number) => (date: Date, count: number) => {
  date.setTime(date.getTime() + count * ms)
}

export const TIME_UNITS: Readonly<Record<TimeUnitName, TimeUnit>> = {
  millisecond: {
    floor: () => {},
    offset: move(1),
    field: undefined,
    cycle: Number.POSITIVE_INFINITY,
    ms: 1
  },
  second: {
    floor: (date) => date.setMilliseconds(0),
    offset: move(second),
    field: (date) => date.getSeconds(),
    cycle: 60,
    ms: second
  },
  minute: {
    floor: (date) => date.setSeconds(0, 0),
    offset: move(minute),
    field: (date) => date.getMinutes(),
    cycle: 60,
    ms: minute
  },
  hour: {
    floor: (date) => date.setMinutes(0, 0, 0),
    offset: move(hour),
    field: (date) => date.getHours(),
    cycle: 24,
    ms: hour
  },
  day: {
    floor: (date) => date.setHours(0, 0, 0, 0),
    offset: (date, count) => date.setDate(date.getDate() + count),
    field: (date) => date.getDate() - 1,
    cycle: 31,
    ms: day
  },
  month: {
    floor: (date) => {
      date.setDate(1)
      date.setHours(0, 0, 0, 0)
    },
    offset: (date, count) => date.setMonth(date.getMonth() + count),
    field: (date) => date.getMonth(),
    cycle: 12,
    ms: 30 * day
  },
  year: {
    floor: (date) => {
      date.setMonth(0, 1)
      date.setHours(0, 0, 0, 0)
    },
    offset: (date, count) => date.setFullYear(date.getFullYear() + count),
    field: undefined,
    cycle: Number.POSITIVE_INFINITY,
    ms: 365 * day
  }
}
