import type { WorkflowExecutionState } from "#shared/records/workflows/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { categorizeTodoList } from "../run/categorizeTodoList.ts"
import { WorkflowTodoSection, type TodoSection } from "./WorkflowTodoSection.tsx"

export interface WorkflowTodoListProps {
  readonly state: Pick<WorkflowExecutionState, "todoList"> | null | undefined
}

/** What a run has set out to do: first what it is at, then what comes, then what is over. */
export function WorkflowTodoList({ state }: WorkflowTodoListProps) {
  const t = useTranslations("Chat.workflow.todo")
  const categories = categorizeTodoList(state)
  // Without a state there are no categories, which differs from a state whose list is empty; both
  // end up drawing nothing.
  if (!categories) return null
  const { ongoing, pending, settled } = categories
  const all: readonly TodoSection[] = [
    { status: "ongoing", title: t("ongoing"), items: ongoing },
    { status: "pending", title: t("pending"), disclaimer: t("may_change"), items: pending },
    { status: "settled", title: t("settled"), items: settled }
  ]
  const sections = all.filter(({ items }) => items.length > 0)
  // Returning null here avoids leaving an empty grid behind.
  if (sections.length === 0) return null
  return (
    <div className="grid grid-cols-1 gap-3">
      {sections.map((section) => (
        <WorkflowTodoSection key={section.status} {...section} />
      ))}
    </div>
  )
}
