import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { waitForChatStreamResume } from "../../base/wake/index.ts"
import { onNewChatStarted } from "../../parts/chat-lists/index.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { readCompletionOverrides } from "../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { getChatMessagesCache } from "../chat-data/index.ts"
import { tellReplyActivity } from "./chat-lists/tellReplyActivity.ts"
import { ChatConversation, type NewChat } from "./ChatConversation.ts"
import { asideChats } from "./outbox/AsideChats.ts"

/** A chat by its id, or a new one by what it will be. */
export interface ChatPlace extends NewChat {
  readonly chatId?: string | undefined
  /** Tells a new chat from others of its kind. */
  readonly newChatName?: string
}

/** Chats that are shown, and those that hold something which has not got through. */
const conversations = new Map<string, ChatConversation>()
/** Hear that another conversation has come to the place of a new chat. */
const placeListeners = new Listeners()

/** While the person moves to another organization: what is asked now would be asked there. */
let move: PromiseWithResolvers<void> | null = null

keepForAccount({
  hold(isHeld) {
    if (isHeld) move ??= Promise.withResolvers()
    else {
      move?.resolve()
      move = null
    }
  },
  stop: () => conversations.forEach((conversation) => conversation.end()),
  reset: () => conversations.clear()
})

const fetchWhereAsked: typeof fetch = async (address, request) => {
  await move?.promise
  // Its conversation has ended with the move, and keeps the question for whoever comes back.
  request?.signal?.throwIfAborted()
  return fetch(address, request)
}

/** The same one each time, as long as it is shown or holds something. */
export function getChatConversation(place: ChatPlace): ChatConversation {
  const known = conversations.get(getChatPlaceKey(place))
  if (known) return known
  const { chatId, newChatName: _, ...newChat } = place
  const conversation = openConversation({ ...newChat, ...(chatId !== undefined && { chatId }) })
  putAt(place, conversation)
  return conversation
}

export const openConversation = (
  chat: ConstructorParameters<typeof ChatConversation>[1]
): ChatConversation =>
  new ChatConversation(
    {
      queryClient,
      procedureUtils,
      messagesCache: getChatMessagesCache(),
      fetch: fetchWhereAsked,
      isFileProxyOn: false,
      readCompletionOverrides,
      wait: waitForChatStreamResume
    },
    chat
  )

/** Once a new chat is made, its own page finds it there, with the answer that is on its way. */
function putAt(place: ChatPlace, conversation: ChatConversation): void {
  const key = getChatPlaceKey(place)
  conversations.set(key, conversation)
  if (place.chatId !== undefined) return
  const stop = conversation.subscribe(() => {
    const { chatId } = conversation.getState()
    if (chatId === null) return
    stop()
    if (conversations.get(key) === conversation) conversations.delete(key)
    conversations.set(chatId, conversation)
  })
}

/** Brings a question that has not got through back to the page of a new chat. */
export function takePlace(place: ChatPlace, conversation: ChatConversation): void {
  asideChats.takeBack(conversation)
  putAt(place, conversation)
  placeListeners.tell()
}

/** Whoever wants a new chat gets one, also when the first question of the last one has not got through. */
onNewChatStarted(() => {
  for (const [key, conversation] of conversations) {
    const { chatId, unsent } = conversation.getState()
    if (chatId !== null || !unsent || conversation.isTemporary) continue
    conversations.delete(key)
    asideChats.put(conversation)
  }
  placeListeners.tell()
})

export function onPlaceTaken(listener: () => void): () => void {
  return placeListeners.subscribe(listener)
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
    setTimeout(() => leaveOnceTaken(conversation), leaveDelayMs)
  }
}

/** An answer goes on without the page, but not before the service has the question. */
function leaveOnceTaken(conversation: ChatConversation): void {
  const check = (): void => {
    const isShown = viewers.get(conversation) !== 0
    if (!isShown && conversation.getState().unsent) return
    stop()
    if (isShown) return
    viewers.delete(conversation)
    tellers.get(conversation)?.()
    tellers.delete(conversation)
    conversation.leave()
    for (const [key, kept] of conversations) {
      if (kept === conversation) conversations.delete(key)
    }
  }
  const stop = conversation.subscribe(check)
  check()
}

/** The service may be there again: all that has come to a halt goes on. */
export function reconnectConversations(): void {
  for (const conversation of [...conversations.values(), ...asideChats.getChats()]) {
    void conversation.reconnect()
  }
}

export const getChatPlaceKey = ({
  chatId,
  productType,
  projectId = null,
  isTemporary = false,
  meetingId = "",
  newChatName = ""
}: ChatPlace): string =>
  chatId ?? `new ${JSON.stringify([productType, projectId, isTemporary, meetingId, newChatName])}`
