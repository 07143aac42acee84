import { z } from "zod"

/** When a task runs. */
export const taskScheduleSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("once"), at: z.iso.datetime() }),
  /** Minute, hour, day of month, month and day of week. */
  z.object({ type: z.literal("recurring"), cron: z.string() })
])

export type TaskSchedule = z.infer<typeof taskScheduleSchema>
