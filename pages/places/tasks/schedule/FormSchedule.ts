interface Recurring {
  /** By the 24-hour clock, such as "07:05". */
  readonly time: string
  /** Whose clock that is, such as "Europe/Oslo". The user's own when absent. */
  readonly timeZone?: string
}

/** When a task runs, as its form shows it. */
export type FormSchedule =
  /** ISO text in UTC, or empty while nobody has chosen a day. */
  | { readonly mode: "once"; readonly at: string }
  | ({ readonly mode: "daily" } & Recurring)
  /** Days run from 0 for Sunday. */
  | ({ readonly mode: "weekly"; readonly daysOfWeek: readonly number[] } & Recurring)
  | ({ readonly mode: "monthly"; readonly dayOfMonth: number } & Recurring)
  /** Months run from 1. */
  | ({ readonly mode: "yearly"; readonly dayOfMonth: number; readonly month: number } & Recurring)

export type ScheduleMode = FormSchedule["mode"]
export type RecurringFormSchedule = Exclude<FormSchedule, { readonly mode: "once" }>

export const scheduleModes: readonly ScheduleMode[] = [
  "once",
  "daily",
  "weekly",
  "monthly",
  "yearly"
]

export const DEFAULT_TIME = "09:00"

/** In place of a rule that the form cannot show. */
export const DEFAULT_SCHEDULE: FormSchedule = { mode: "daily", time: DEFAULT_TIME }

/** 29 for February: it then runs in leap years. */
export const daysInMonth = (month: number): number => new Date(2024, month, 0).getDate()
