import { useEffect, useMemo } from "react"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import { PageStore, usePageStore } from "../../../service/account-change/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { ChatConversation, PlaceOfConversation } from "../../conversation/index.ts"
import type { LocalFolderApi } from "../desktop/LocalFolderApi.ts"
import { readDesktopErrorCode } from "../desktop/reportLocalFolderFailure.ts"
import { localFolderQueryKey } from "./localFolderQueryKey.ts"
import { takeChoicesAlong } from "./takeChoicesAlong.ts"

/** New chats for which the main process keeps something under their draft's key. */
const openDrafts = new PageStore<ReadonlySet<string>>(new Set())

/** Goes before whatever makes the main process keep something for a chat. */
export function openDraft(chat: ChatReference): void {
  if ("draftKey" in chat) openDrafts.set(new Set([...openDrafts.get(), chat.draftKey]))
}

/** By draft. */
const assignments = new Map<string, Promise<void>>()

/**
 * A new chat has its id: the folders, connections and questions of its draft move there, once. Where that
 * fails they are still found under the draft's key, and the next message tries again.
 */
export function keepNewChatFolders(
  api: Pick<LocalFolderApi, "assignLocalFolder">,
  { chatId, draftKey }: PlaceOfConversation
): Promise<void> {
  if (chatId === null || !openDrafts.get().has(draftKey)) return Promise.resolve()
  const running = assignments.get(draftKey)
  if (running) return running
  const assignment = assign(api, draftKey, chatId).finally(() => void assignments.delete(draftKey))
  assignments.set(draftKey, assignment)
  return assignment
}

/** The same as soon as the service has made the chat, also when nobody looks at it by then. */
export function followNewChat(
  api: Pick<LocalFolderApi, "assignLocalFolder">,
  conversation: Pick<ChatConversation, "subscribe" | "place">
): void {
  if (conversation.place.chatId !== null) return
  const stop = conversation.subscribe(() => {
    if (conversation.place.chatId === null) return
    stop()
    void keepNewChatFolders(api, conversation.place)
  })
}

async function assign(
  api: Pick<LocalFolderApi, "assignLocalFolder">,
  draftKey: string,
  chatId: string
): Promise<void> {
  const forgetChoices = takeChoicesAlong(draftKey, chatId)
  try {
    await api.assignLocalFolder(draftKey, chatId)
    const folders = queryClient.getQueryData(localFolderQueryKey({ draftKey }))
    if (folders) queryClient.setQueryData(localFolderQueryKey({ chatId }), folders)
  } catch (error) {
    // Otherwise the chat has folders of its own, and keeps them.
    if (readDesktopErrorCode(error) !== "chat_already_known") return
  }
  openDrafts.set(new Set([...openDrafts.get()].filter((key) => key !== draftKey)))
  forgetChoices()
}

/** Under which the main process keeps what belongs to the chat right now. */
export const getLocalFolderChat = (place: PlaceOfConversation): ChatReference =>
  place.chatId === null || openDrafts.get().has(place.draftKey)
    ? toDraftReference(place.draftKey, place.projectId)
    : { chatId: place.chatId }

/** Its first question already reaches the folders of its project. */
const toDraftReference = (draftKey: string, projectId: string | undefined): ChatReference =>
  projectId === undefined ? { draftKey } : { draftKey, projectId }

/** The same for a component, which also sees to it that a new chat keeps what its draft has. */
export function useLocalFolderChat(
  api: LocalFolderApi | null,
  { chatId, draftKey, projectId }: PlaceOfConversation
): ChatReference {
  const isOpen = usePageStore(openDrafts).has(draftKey)
  useEffect(() => {
    if (api && isOpen) void keepNewChatFolders(api, { chatId, draftKey })
  }, [api, chatId, draftKey, isOpen])
  return useMemo(
    () => (chatId === null || isOpen ? toDraftReference(draftKey, projectId) : { chatId }),
    [chatId, draftKey, projectId, isOpen]
  )
}
