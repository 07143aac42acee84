import type { ScheduledTask } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { NewTask, TaskUpdate } from "#shared/service/scheduledTask.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../service/query/index.ts"
import { taskRead, tasksRead } from "./reads.ts"
import { rememberConnectors } from "./rememberedConnectors.ts"

export async function createTask(task: NewTask): Promise<void> {
  show(await apiWithoutReact.scheduledTask.create.mutate(task))
}

export async function updateTask(change: TaskUpdate): Promise<void> {
  show(await apiWithoutReact.scheduledTask.update.mutate(change))
}

export async function deleteTask(id: string): Promise<void> {
  await apiWithoutReact.scheduledTask.delete.mutate({ id })
  rememberConnectors(id, null)
  const { queryKey } = tasksRead(procedureUtils)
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
