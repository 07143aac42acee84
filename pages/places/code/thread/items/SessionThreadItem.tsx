import type { ThreadItem } from "../../transcript/threadItems.ts"
import type { TodoList } from "../../transcript/todoLists.ts"
import { AssistantItem } from "./AssistantItem.tsx"
import { LoopRunsItem } from "./LoopRunsItem.tsx"
import { UserItem } from "./UserItem.tsx"

interface SessionThreadItemProps {
  readonly item: ThreadItem
  readonly todoList: TodoList | undefined
  readonly isLast: boolean
}

/** One item of a session's conversation, whoever has said it. */
export function SessionThreadItem({ item, ...place }: SessionThreadItemProps) {
  if (item.type === "user-message") return <UserItem item={item} />
  if (item.type === "loop-runs") return <LoopRunsItem item={item} />
  // Takes whatever the checks above have left, so a new kind of `ThreadItem` lands here unless it
  // gets its own branch.
  return <AssistantItem item={item} {...place} />
}
