import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import type { ConnectorAutoApproval } from "#shared/records/scheduled-tasks/connectorAutoApproval.ts"
import type { TaskUpdate, NewTask } from "#shared/service/scheduledTask.ts"
import type { SivoFormState } from "../../../base/design-system/index.ts"
import { taskFormScheduleToServiceSchedule } from "../schedule/convertSchedule.ts"
import { DEFAULT_SCHEDULE, type FormSchedule } from "../schedule/FormSchedule.ts"
import { formPromptToPromptConfig } from "./prompt/convertPrompt.ts"
import { emptyPrompt, type FormPrompt } from "./prompt/FormPrompt.ts"

export interface TaskFormValues {
  readonly name: string
  readonly prompt: FormPrompt
  readonly schedule: FormSchedule
  readonly connectorAutoApproval: ConnectorAutoApproval
}

export type TaskForm = SivoFormState<TaskFormValues>

/** A task runs while nobody looks: it may use no connector until somebody says so. */
export const noConnectors: ConnectorAutoApproval = { mode: "selected", connectorIds: [] }

export const emptyTask: TaskFormValues = {
  name: "",
  prompt: emptyPrompt,
  schedule: DEFAULT_SCHEDULE,
  connectorAutoApproval: noConnectors
}

export const createTaskFormToServiceInput = (form: TaskFormValues): Omit<NewTask, "id"> => ({
  connectorAutoApproval: form.connectorAutoApproval,
  name: form.name.trim(),
  promptConfig: formPromptToPromptConfig(form.prompt),
  schedule: taskFormScheduleToServiceSchedule(form.schedule)
})

/**
 * Only what somebody has changed is sent. `known` is all that the service may have: the form as it was opened,
 * and what was sent since. A permission that was withdrawn elsewhere stays withdrawn, and a schedule's rule may
 * say more than the form can.
 */
export function findTaskChanges(
  known: readonly TaskFormValues[],
  form: TaskFormValues
): Omit<TaskUpdate, "id"> {
  const input = createTaskFormToServiceInput(form)
  const versions = known.map(createTaskFormToServiceInput)
  const changed = (Object.keys(input) as (keyof typeof input)[]).filter((field) =>
    versions.some((version) => !isEqual(version[field], input[field]))
  )
  return Object.fromEntries(changed.map((field) => [field, input[field]]))
}
