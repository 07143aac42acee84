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

/** A schedule that nobody has touched stays with the service: its rule may say more than the form can. */
export function updateTaskFormToServiceInput({
  id,
  form,
  shouldUpdateSchedule
}: {
  readonly id: string
  readonly form: TaskFormValues
  readonly shouldUpdateSchedule: boolean
}): TaskUpdate {
  const { schedule, ...input } = createTaskFormToServiceInput(form)
  return { id, ...input, ...(shouldUpdateSchedule && { schedule }) }
}
