/*
 * Answers the calls of the task pages from memory. The tasks live in one variable that create,
 * update and delete replace and that list and get read, so a page that asks again sees its own
 * changes. The other answers do not depend on it.
 */
import type { Connector } from "#shared/records/connectors/Connector.ts"
import type { ScheduledTask, TaskExecution } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { NewTask, TaskUpdate } from "#shared/service/scheduledTask.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import type { PromptSource } from "../dialog/prompt/FormPrompt.ts"
import { aTask } from "./aTask.ts"

export interface TasksService {
  readonly tasks?: readonly ScheduledTask[]
  readonly executions?: readonly TaskExecution[]
  readonly connectors?: readonly Connector[]
  readonly libraries?: () => Promise<readonly PromptSource[]> | readonly PromptSource[]
  readonly projects?: readonly PromptSource[]
  /** Before each change. What it rejects is refused. */
  readonly onSave?: (task: NewTask | TaskUpdate) => Promise<void> | void
}

/** A service with tasks. Gives the calls, in their order. */
export function answerTasks({
  tasks: first = [],
  executions = [],
  connectors = [],
  libraries = () => [],
  projects = [],
  onSave = () => {}
}: TasksService): readonly string[] {
  // Replaced with each change and not altered in place, so the array that a test passed in stays
  // as it was.
  let tasks = first
  return answerService({
    "user.session": () => aSession(),
    "settings.get": () => ({ documentLibraryEnabled: { value: true } }),
    "knowledgeBase.access": () => ({ type: "unavailable" }),
    "integrations.connectorIntegrationsWithCredentialStatus": () => connectors,
    "integrations.connectorIntegrations": () => [],
    "library.all": async () => ({ data: await libraries() }),
    "project.list": () => projects,
    "chatWork.modelConfigs": () => [],
    "chat.enabledFeatures": () => [],
    "scheduledTask.list": () => tasks,
    "scheduledTask.get": ({ id }: { id: string }) => tasks.find((task) => task.id === id),
    "scheduledTask.listExecutions": () => ({ items: executions }),
    "scheduledTask.create": async (task: NewTask) => {
      // Awaited before the tasks change: while it is pending, or once it rejects, the list is the
      // old one.
      await onSave(task)
      const created = aTask(task)
      // A task sent again with the same id takes the place of the earlier one instead of standing
      // there twice. The new one comes first.
      tasks = [created, ...tasks.filter(({ id }) => id !== task.id)]
      return created
    },
    "scheduledTask.update": async (change: TaskUpdate) => {
      await onSave(change)
      // A task has no isPaused but a status, so the flag is taken out before the rest is spread
      // over the task.
      const { isPaused = false, ...content } = change
      // Looked up only after the wait, so that changes made meanwhile are not lost.
      const task = tasks.find(({ id }) => id === change.id)!
      const changed = { ...task, ...content, ...(isPaused && { status: "paused" as const }) }
      tasks = tasks.map((task) => (task.id === change.id ? changed : task))
      return changed
    },
    "scheduledTask.delete": ({ id }: { id: string }) => {
      tasks = tasks.filter((task) => task.id !== id)
    }
  })
}
