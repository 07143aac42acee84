import {
  getMessagesActiveBranch,
  type ChatMessage,
  type MessageKey,
  isSameMessage
} from "#shared/records/chat/index.ts"

/** Where a message stands in its branch, counted from the end. */
export interface MessageBranchContext {
  readonly messagesAfter: number
  /** From the message's turn to the last one. */
  readonly turnsAfter: number
}

export function getMessageBranchContext(
  branch: readonly ChatMessage[],
  key: MessageKey
): MessageBranchContext | null {
  const index = branch.findIndex((message) => isSameMessage(message, key))
  const message = branch[index]
  const last = branch.at(-1)
  if (!message || !last) return null
  return { messagesAfter: branch.length - index - 1, turnsAfter: last.turn - message.turn }
}

/** As if the user had switched to that version. */
export function getMessageBranchContextAfterSelection(
  messages: readonly ChatMessage[],
  selected: MessageKey
): MessageBranchContext | null {
  const switched = messages.map((message) =>
    message.id === selected.id
      ? ({ ...message, status: isSameMessage(message, selected) ? "active" : "inactive" } as const)
      : message
  )
  return getMessageBranchContext(getMessagesActiveBranch(switched), selected)
}
