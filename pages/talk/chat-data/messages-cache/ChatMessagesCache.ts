import type { ChatMessage, ChatMessagesList, MessageKey } from "#shared/records/chat/index.ts"

export interface ChatInput {
  readonly chatId: string
}

/** Nothing leaves the data as it is. */
export type MessagesUpdater = (list: ChatMessagesList | undefined) => ChatMessagesList | undefined

/** The page's copy of a chat's messages, whether it is held whole or by pages. */
export interface ChatMessagesCache {
  readonly getData: (input: ChatInput) => ChatMessagesList | undefined
  readonly setData: (input: ChatInput, next: ChatMessagesList | MessagesUpdater) => void
  /**
   * Puts a message in the place of its copy, and touches no other: for an answer that grows many times a
   * second. False when there is no copy of it.
   */
  readonly replaceMessage: (message: ChatMessage) => boolean
  /** Comes before a change that shows ahead of the service, so that no read on its way undoes it. */
  readonly cancel: (input: ChatInput) => Promise<void>
  /** Reads the messages again. */
  readonly refresh: (input: ChatInput) => Promise<void>
  readonly loadOlder: (input: ChatInput) => Promise<void>
  /** After another version was made active: reads what it leads to, down to that turn. */
  readonly loadSwitchedBranch: (input: ChatInput & { readonly fromTurn: number }) => Promise<void>
  /** Reads the branch that a version is in, down to that version. */
  readonly loadVersionBranch: (input: ChatInput & MessageKey) => Promise<void>
  /** Straight from the service, past the copy. Null when that fails. */
  readonly fetchNewest: (input: ChatInput) => Promise<ChatMessagesList | null>
  /** Takes the service's newest messages in place of the page's. */
  readonly setNewest: (input: ChatInput, newest: ChatMessagesList) => void
  /** Asks for a lasting copy, unless an answer is still growing. */
  readonly persist: (input: ChatInput) => void
}
