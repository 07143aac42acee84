import { z } from "zod"

/** When a task runs. */
export const taskScheduleSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("once"), at: z.iso.datetime() }),
  z.object({
    type: z.literal("recurring"),
    /** Minute, hour, day of month, month and day of week. */
    cron: z.string(),
    /** Whose clock the rule goes by, such as "Europe/Oslo". The service's own when absent. */
    timeZone: z.string().exactOptional()
  })
])

export type TaskSchedule = z.infer<typeof taskScheduleSchema>
