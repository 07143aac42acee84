/*
 * Keeps one account's scheduled tasks and their executions in the account's own storage: a single
 * list of tasks, and for each task a separate list of runs under a key made from its id. A change
 * reads the whole list, builds a new one and writes that back, so the array that was read is not
 * altered. Running and changing look through the tasks of all workspaces, while finding one for
 * the person goes through the open workspace only.
 */
import { TRPCError } from "@trpc/server"
import { PROMPT_CONFIG_VERSION } from "#shared/records/scheduled-tasks/promptConfig.ts"
import type { PlannedTask } from "../answers/AnswerWriter.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { firstTasksOf } from "./firstTasks.ts"
import type { StoredExecution, StoredTask } from "./StoredTask.ts"

/** One person's tasks, and what they have done. */
export class TaskStore {
  readonly #account: Account
  readonly #now: () => number

  constructor(account: Account, now: () => number) {
    this.#account = account
    this.#now = now
  }

  /** In all workspaces: they run wherever the person is. */
  all(): readonly StoredTask[] {
    const { own, person } = this.#account
    const stored = own.read<readonly StoredTask[] | null>("tasks", null)
    if (stored) return stored
    // Only null comes this far. An empty list counts as stored, so whoever removes the last task
    // does not get the first ones again.
    const first = firstTasksOf(person.id, this.#now())
    const tasks = first.map(({ task }) => task)
    own.write("tasks", tasks)
    for (const { task, executions } of first) own.write(runsOf(task.id), executions)
    return tasks
  }

  /** Those of the open workspace, the newest first. */
  here(): readonly StoredTask[] {
    const { id } = this.#account.workspace
    return this.all().filter(({ workspaceId }) => workspaceId === id)
  }

  find(id: string): StoredTask {
    return findOne(this.here(), (task) => task.id === id)
  }

  /** A task with the same id gives way to it. */
  add(
    content: Omit<StoredTask, "organizationId" | "workspaceId" | "isPaused" | "checkedAt">
  ): void {
    const { organization, workspace } = this.#account
    // Looked for in all workspaces, because change() and the key of the runs go by the id alone.
    // An id in use elsewhere is refused, or the other workspace would lose its task.
    const known = this.all().find(({ id }) => id === content.id)
    if (known && known.workspaceId !== workspace.id) throw new TRPCError({ code: "CONFLICT" })
    const place = { organizationId: organization.id, workspaceId: workspace.id }
    const task = { ...content, ...place, isPaused: false, checkedAt: this.#now() }
    // Replacing keeps the place in the list and the runs so far, but the task is no longer paused
    // and is checked only from now on.
    if (known) this.change(task.id, task)
    else this.#account.own.write("tasks", [task, ...this.all()])
  }

  /** What an answer has said that it will do. It may use no connector by itself. */
  plan({ id, title: name, prompt, schedule }: PlannedTask): void {
    this.add({
      id,
      name,
      promptConfig: {
        version: PROMPT_CONFIG_VERSION,
        message: [{ type: "text", text: prompt }],
        libraries: [],
        projectId: null
      },
      schedule,
      connectorAutoApproval: { mode: "selected", connectorIds: [] }
    })
  }

  change(id: string, change: Partial<StoredTask>): void {
    const tasks = this.all()
    const index = tasks.findIndex((task) => task.id === id)
    if (index === -1) return
    this.#account.own.write("tasks", tasks.with(index, { ...tasks[index]!, ...change }))
  }

  remove(id: string): void {
    const { own } = this.#account
    own.write(
      "tasks",
      this.all().filter((task) => task.id !== id)
    )
    // The runs lie under their own key, so a later task with this id would inherit them. A run
    // still under way then finds nothing to change.
    own.remove(runsOf(id))
  }

  /** The newest first. */
  executionsOf(taskId: string): readonly StoredExecution[] {
    return this.#account.own.read<readonly StoredExecution[]>(runsOf(taskId), [])
  }

  addExecution(execution: StoredExecution): void {
    const known = this.executionsOf(execution.taskId)
    const isLater = ({ executedAt }: StoredExecution) => executedAt > execution.executedAt
    // Goes behind the last one that is strictly later. With runs at 9, 8 and 7 o'clock, a new one
    // for 8 gets place 1, before its equal. If none is later, -1 + 1 puts it in front.
    const place = known.findLastIndex(isLater) + 1
    this.#account.own.write(runsOf(execution.taskId), known.toSpliced(place, 0, execution))
  }

  changeExecution({ id, taskId }: StoredExecution, change: Partial<StoredExecution>): void {
    // Read again, because the execution handed in may be older than what is stored. Only its ids
    // are used.
    const executions = this.executionsOf(taskId)
    const index = executions.findIndex((one) => one.id === id)
    // Its task may have been deleted meanwhile.
    if (index === -1) return
    const changed = { ...executions[index]!, ...change }
    this.#account.own.write(runsOf(taskId), executions.with(index, changed))
  }
}

const runsOf = (taskId: string): string => `task-runs/${taskId}`
