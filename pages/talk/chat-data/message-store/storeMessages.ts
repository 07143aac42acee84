import type { ChatMessage } from "#shared/records/chat/index.ts"
import { addActiveMessage } from "../message-tree/addActiveMessage.ts"
import type { ChatMessagesCache } from "../messages-cache/ChatMessagesCache.ts"
import { updateMessage, type MessageChange } from "./updateMessage.ts"

/** One version of a message in the page's copy of a chat. */
export interface StoredMessageKey {
  readonly chatId: string
  readonly messageId: string
  readonly messageVersion: number
}

type MessageStore = Pick<ChatMessagesCache, "setData">

/** Puts a message in the place of its older copy, or adds it as the version that is shown. */
export const upsertStoreMessage =
  (store: Pick<ChatMessagesCache, "setData" | "replaceMessage">, { chatId }: StoredMessageKey) =>
  (message: ChatMessage): void => {
    if (store.replaceMessage(message)) return
    store.setData({ chatId }, (list) => list && addActiveMessage(list, message))
  }

export const updateStoreMessage =
  (store: MessageStore, key: StoredMessageKey) =>
  (change: MessageChange): void =>
    store.setData({ chatId: key.chatId }, (list) => list && updateMessage(list, toKey(key), change))

/** Shows a version in place of the message's others, before the service has confirmed it. */
export const activateStoreMessage = (
  store: MessageStore,
  { chatId, messageId, messageVersion }: StoredMessageKey
): void =>
  store.setData(
    { chatId },
    (list) =>
      list && {
        ...list,
        items: list.items.map((message) =>
          message.id === messageId
            ? { ...message, status: message.version === messageVersion ? "active" : "inactive" }
            : message
        )
      }
  )

const toKey = ({ messageId: id, messageVersion: version }: StoredMessageKey) => ({ id, version })
