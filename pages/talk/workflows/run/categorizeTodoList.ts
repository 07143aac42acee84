import type { WorkflowExecutionState, WorkflowTodo } from "#shared/records/workflows/index.ts"

interface WorkflowTodoCategories {
  readonly ongoing: readonly WorkflowTodo[]
  /** Done, or failed. */
  readonly settled: readonly WorkflowTodo[]
  readonly pending: readonly WorkflowTodo[]
}

/** Nothing is known before the run has told its state. */
export function categorizeTodoList(
  state: Pick<WorkflowExecutionState, "todoList"> | null | undefined
): WorkflowTodoCategories | undefined {
  if (!state) return undefined
  // A known state without a list gives three empty groups, whereas an unknown state gives
  // undefined. Callers have to tell these apart.
  const items = state.todoList?.items ?? []
  return {
    ongoing: items.filter(({ status }) => status === "in_progress"),
    settled: items.filter(({ status }) => status === "done" || status === "failed"),
    pending: items.filter(({ status }) => status === "todo")
  }
}
