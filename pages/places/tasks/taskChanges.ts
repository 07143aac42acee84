import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { NewTask, TaskUpdate } from "#shared/service/scheduledTask.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../service/query/index.ts"
import { taskRead, tasksRead } from "./reads.ts"
import { rememberConnectors } from "./rememberedConnectors.ts"

export async function createTask(task: NewTask): Promise<void> {
  show(await apiWithoutReact.scheduledTask.create.mutate(task))
}

export async function updateTask(
  { id, connectorAutoApproval: approval }: Pick<ScheduledTask, "id" | "connectorAutoApproval">,
  change: Omit<TaskUpdate, "id">
): Promise<void> {
  // Wherever "all" is allowed: once that is withdrawn, no older choice may come back.
  if (change.connectorAutoApproval?.mode === "all" && approval.mode === "selected") {
    rememberConnectors(id, approval.connectorIds)
  }
  show(await apiWithoutReact.scheduledTask.update.mutate({ id, ...change }))
}

export async function deleteTask(id: string): Promise<void> {
  const { queryKey } = tasksRead(procedureUtils)
  try {
    await apiWithoutReact.scheduledTask.delete.mutate({ id })
  } catch (error) {
    // The answer may have been lost, and the task is gone.
    void queryClient.invalidateQueries(taskRead(procedureUtils, id))
    void queryClient.invalidateQueries({ queryKey })
    throw error
  }
  rememberConnectors(id, null)
  queryClient.setQueryData(queryKey, (tasks) => tasks?.filter((task) => task.id !== id))
  void queryClient.invalidateQueries({ queryKey })
}

function show(task: ScheduledTask): void {
  queryClient.setQueryData(taskRead(procedureUtils, task.id).queryKey, task)
  const { queryKey } = tasksRead(procedureUtils)
  queryClient.setQueryData(queryKey, (tasks) => {
    if (!tasks) return tasks
    const isKnown = tasks.some(({ id }) => id === task.id)
    return isKnown ? tasks.map((known) => (known.id === task.id ? task : known)) : [task, ...tasks]
  })
  // An answer that was on its way may be older than the change.
  void queryClient.invalidateQueries({ queryKey })
}
