import type { ThreadItem, TodoDisplayStatus, TodoList } from "../../../../coding/session/index.ts"

/** A plan shows while its turn runs, and after it failed: what is left of it is then worth knowing. */
export const getShownTodoListByItemKey = (
  items: readonly ThreadItem[]
): ReadonlyMap<string, TodoList> =>
  new Map(
    items.flatMap((item) => {
      if (item.type !== "assistant-message") return []
      const list = item.todoLists.at(-1)
      return list && (item.isGenerating || item.turnError) ? [[item.key, list] as const] : []
    })
  )

interface TodoPlan {
  readonly messageKey: string
  readonly todoList: TodoList
  /** How its turn has ended. */
  readonly status: string
  readonly hostKind: string
}

export function buildTodoPlanDoneProperties({ messageKey, todoList, status, hostKind }: TodoPlan) {
  const { id, items } = todoList
  const count = (wanted: TodoDisplayStatus) =>
    items.filter(({ displayStatus }) => displayStatus === wanted).length
  const [completed, cancelled, blocked] = (["completed", "cancelled", "blocked"] as const).map(
    count
  ) as [number, number, number]
  return {
    message_key: messageKey,
    plan_id: id,
    host_kind: hostKind,
    status,
    completed_count: completed,
    cancelled_count: cancelled,
    blocked_count: blocked,
    open_count: items.length - completed - cancelled - blocked
  }
}
