import { waitForChatStreamResume } from "../../base/wake/index.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { readCompletionOverrides } from "../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { getChatMessagesCache } from "../chat-data/index.ts"
import { tellReplyActivity } from "./chat-lists/tellReplyActivity.ts"
import { ChatConversation, type NewChat } from "./ChatConversation.ts"

/** A chat by its id, or a new one by what it will be. */
export interface ChatPlace extends NewChat {
  readonly chatId?: string | undefined
  /** Tells a new chat from others of its kind. */
  readonly newChatName?: string
}

/** Chats that are shown, and those that hold something which has not got through. */
const conversations = new Map<string, ChatConversation>()

keepForAccount({
  stop: () => conversations.forEach((conversation) => conversation.end()),
  reset: () => conversations.clear()
})

/** The same one each time, as long as it is shown or holds something. */
export function getChatConversation(place: ChatPlace): ChatConversation {
  const key = getChatPlaceKey(place)
  const known = conversations.get(key)
  if (known) return known
  const services = {
    queryClient,
    procedureUtils,
    messagesCache: getChatMessagesCache(),
    fetch: globalThis.fetch.bind(globalThis),
    isFileProxyOn: false,
    readCompletionOverrides,
    wait: waitForChatStreamResume
  }
  const { chatId, newChatName: _, ...newChat } = place
  const conversation = new ChatConversation(services, {
    ...newChat,
    ...(chatId !== undefined && { chatId })
  })
  conversations.set(key, conversation)
  if (chatId === undefined) moveOnceMade(key, conversation)
  return conversation
}

/** The chat's own page then finds it, with the answer that is on its way. */
function moveOnceMade(key: string, conversation: ChatConversation): void {
  const stop = conversation.subscribe(() => {
    const { chatId } = conversation.getState()
    if (chatId === null) return
    stop()
    if (conversations.get(key) === conversation) conversations.delete(key)
    conversations.set(chatId, conversation)
  })
}

/** A page that takes over from another one may come this much later. */
const leaveDelayMs = 1000
const viewers = new Map<ChatConversation, number>()
const tellers = new Map<ChatConversation, () => void>()

/** Marks the conversation as shown. Gives the function that ends it: nobody then reads its answer. */
export function showChatConversation(conversation: ChatConversation): () => void {
  viewers.set(conversation, (viewers.get(conversation) ?? 0) + 1)
  if (!tellers.has(conversation)) tellers.set(conversation, tellReplyActivity(conversation))
  return () => {
    viewers.set(conversation, (viewers.get(conversation) ?? 1) - 1)
    setTimeout(() => {
      if (viewers.get(conversation) !== 0) return
      viewers.delete(conversation)
      tellers.get(conversation)?.()
      tellers.delete(conversation)
      conversation.leave()
      if (conversation.hasUnsent) return
      for (const [key, kept] of conversations) {
        if (kept === conversation) conversations.delete(key)
      }
    }, leaveDelayMs)
  }
}

export const getChatPlaceKey = ({
  chatId,
  productType,
  projectId = null,
  isTemporary = false,
  newChatName = ""
}: ChatPlace): string =>
  chatId ?? `new ${JSON.stringify([productType, projectId, isTemporary, newChatName])}`
