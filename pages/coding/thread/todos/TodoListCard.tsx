/*
 * Renders a plan as a card: a heading with the count of completed items, and below it a list that
 * scrolls within a limited height. The first item in progress is singled out. Its row gets the ref
 * that scrolls it to the middle of the list, and its icon pulses for as long as the turn runs. The
 * card holds no state, so everything shown follows from its props at each render.
 */
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TodoList } from "../../session/index.ts"
import { centerTodoListItem } from "./centerTodoListItem.ts"
import { TodoStatusIcon } from "./TodoStatusIcon.tsx"

interface TodoListCardProps {
  readonly list: TodoList
  /** The turn that wrote it still runs. */
  readonly isGenerating: boolean
}

/** What the agent has set out to do. Of a long plan, what it works on is in sight. */
export function TodoListCard({ list: { items }, isGenerating }: TodoListCardProps) {
  const t = useTranslations("Code.session.thread")
  // Undefined when nothing is in progress; then no row gets the ref and the list stays where it
  // is. Of several items in progress, the first one wins.
  const activeId = items.find(({ displayStatus }) => displayStatus === "in_progress")?.id
  // Cancelled items are not done but still count in the total: of five items with two completed
  // and one cancelled, the texts get done 2 and count 5.
  const done = items.filter(({ displayStatus }) => displayStatus === "completed").length
  return (
    <section
      aria-label={t("plan")}
      className="-mx-hang rounded-card-md bg-card text-ui-sm shadow-card ring-1 ring-default"
    >
      <h3 className="flex justify-between px-hang pt-2.5 pb-1 font-medium">
        {t("plan")}
        <span className="font-normal text-subtle">
          {t("plan_progress", { done, count: items.length })}
        </span>
      </h3>
      <ul className="max-h-52 overflow-y-auto pb-2.5">
        {items.map(({ id, content, displayStatus }) => {
          const isActive = id === activeId
          return (
            <li
              key={id}
              ref={isActive ? showItem : undefined}
              className="flex items-start gap-1 ps-1 pe-hang"
            >
              <span className="flex h-6.5 items-center">
                <TodoStatusIcon status={displayStatus} isActive={isActive && isGenerating} />
              </span>
              <span
                dir="auto"
                className={cn(
                  "min-w-0 py-1 wrap-anywhere",
                  displayStatus === "cancelled" && "text-subtle line-through",
                  displayStatus === "completed" && "text-muted"
                )}
              >
                {content}
              </span>
            </li>
          )
        })}
      </ul>
    </section>
  )
}

/**
 * Declared outside the component so that it is the same function in each render. React calls a ref
 * again when its function changes, so an inline one would centre the item at each render and undo
 * the reader's own scrolling. React passes null when the row goes or loses the ref.
 */
function showItem(item: HTMLElement | null): void {
  if (item?.parentElement) centerTodoListItem(item.parentElement, item)
}
