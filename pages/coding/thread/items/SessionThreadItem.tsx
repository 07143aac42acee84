/*
 * Sends each item of the conversation to the view for its type, and marks where a forked session
 * parts from its source. A user's message returns early and so never carries that mark.
 */
import type { ThreadItem, TodoList } from "../../session/index.ts"
import { useSessionThreadHost } from "../../session/index.ts"
import { AssistantItem } from "./AssistantItem.tsx"
import { LoopRunsItem } from "./LoopRunsItem.tsx"
import { SessionForkBoundary } from "./notices.tsx"
import { UserItem } from "./UserItem.tsx"

interface SessionThreadItemProps {
  readonly item: ThreadItem
  readonly todoList: TodoList | undefined
  readonly isLast: boolean
}

/** One item of a session's conversation, whoever has said it. */
export function SessionThreadItem({ item, ...place }: SessionThreadItemProps) {
  const { forkBoundaryEntryId, openForkSource } = useSessionThreadHost()
  if (item.type === "user-message") return <UserItem item={item} />
  // The mark stands below the item whose last entry is the boundary; null means that there is none
  // to look for.
  const isForkBoundary =
    forkBoundaryEntryId !== null && readLastEntryId(item) === forkBoundaryEntryId
  return (
    <>
      {item.type === "loop-runs" ? (
        <LoopRunsItem item={item} />
      ) : (
        <AssistantItem item={item} {...place} />
      )}
      {isForkBoundary && <SessionForkBoundary onOpenSource={openForkSource} />}
    </>
  )
}

/**
 * Grouped runs count by their last one, since the mark is drawn below the whole group.
 */
const readLastEntryId = (item: Exclude<ThreadItem, { type: "user-message" }>) =>
  item.type === "loop-runs" ? item.runs.at(-1)?.forkEntryId : item.forkEntryId
