/*
 * Builds the schema for the values of the task form from its texts and the schedule that the task
 * already has. The name and the schedule are checked here; the prompt and the connectors pass as
 * they are, since z.custom without a check accepts whatever it gets.
 */
import { z } from "zod"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { MAX_TASK_NAME_LENGTH } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { FormSchema } from "../../../base/design-system/index.ts"
import { findScheduleProblem, type ScheduleProblem } from "../schedule/findScheduleProblem.ts"
import type { FormSchedule } from "../schedule/FormSchedule.ts"
import type { TaskFormValues } from "./TaskFormValues.ts"

export interface TaskFormTexts {
  readonly nameMissing: string
  readonly getScheduleProblem: (type: ScheduleProblem["type"]) => string
}

/**
 * Refuses what the service would. `storedSchedule` is that of an existing task: one that has run once can
 * still be renamed.
 */
export function createTaskFormSchema(
  { nameMissing, getScheduleProblem }: TaskFormTexts,
  storedSchedule: FormSchedule | null
): FormSchema<TaskFormValues, TaskFormValues> {
  const schedule = z.custom<FormSchedule>().superRefine((schedule, context) => {
    // Compared by content, so a schedule that was changed and then set back passes as well.
    if (storedSchedule && isEqual(schedule, storedSchedule)) return
    const problem = findScheduleProblem(schedule, Date.now())
    if (!problem) return
    // The path is relative to the schedule, which puts the message at the field that causes it.
    context.addIssue({
      code: "custom",
      path: [problem.field],
      message: getScheduleProblem(problem.type)
    })
  })
  // Trimming comes before counting: " Tides " becomes "Tides", and a name of spaces alone is
  // missing.
  return z.object({
    name: z.string().trim().min(1, nameMissing).max(MAX_TASK_NAME_LENGTH),
    prompt: z.custom<TaskFormValues["prompt"]>(),
    schedule,
    connectorAutoApproval: z.custom<TaskFormValues["connectorAutoApproval"]>()
  })
}
