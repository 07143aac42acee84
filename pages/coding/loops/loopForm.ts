import { z } from "zod"
import { loopScheduleSchema, type Loop, type LoopSchedule } from "#shared/service/code/sessions.ts"

/** In seconds. */
export const INTERVAL_UNITS = { seconds: 1, minutes: 60, hours: 3600, days: 86_400 } as const
export type IntervalUnit = keyof typeof INTERVAL_UNITS

/** The first one that fits without a rest names an interval. */
export const UNIT_ORDER = ["days", "hours", "minutes", "seconds"] as const

/** When a loop runs, as it stands in the form. */
export const LoopFormScheduleSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("interval"), amount: z.string(), unit: z.enum(UNIT_ORDER) }),
  z.object({ kind: z.literal("cron"), expression: z.string() })
])
export type LoopFormSchedule = z.infer<typeof LoopFormScheduleSchema>

export function initialSchedule(
  loop: Pick<Loop, "intervalSeconds" | "cron"> | null
): LoopFormSchedule {
  if (!loop) return { kind: "interval", amount: "10", unit: "minutes" }
  const { intervalSeconds, cron } = loop
  if (intervalSeconds === null) return { kind: "cron", expression: cron ?? "" }
  const unit = UNIT_ORDER.find((name) => intervalSeconds % INTERVAL_UNITS[name] === 0) ?? "seconds"
  return { kind: "interval", amount: String(intervalSeconds / INTERVAL_UNITS[unit]), unit }
}

/** In seconds, a year. Nobody means more, and one day no calendar has the next time. */
const LONGEST_INTERVAL = 366 * INTERVAL_UNITS.days

const formSchema = loopScheduleSchema(z.number().int().min(1).max(LONGEST_INTERVAL))

/** Null while it is no schedule yet. */
export function readSchedule(schedule: LoopFormSchedule): LoopSchedule | null {
  const written =
    schedule.kind === "cron"
      ? { intervalSeconds: null, cron: schedule.expression.trim() }
      : { intervalSeconds: readSeconds(schedule), cron: null }
  return formSchema.safeParse(written).data ?? null
}

/** "1.5 hours" are whole seconds, too. */
function readSeconds({ amount, unit }: { readonly amount: string; readonly unit: IntervalUnit }) {
  return Math.round(readAmount(amount) * INTERVAL_UNITS[unit])
}

/** "1,000" could mean 1 or 1000, so it is no number. */
export function readAmount(text: string): number {
  const [written] = /^\d+(?:[.,]\d{1,2})?$/.exec(text.trim()) ?? []
  return Number(written?.replace(",", "."))
}
