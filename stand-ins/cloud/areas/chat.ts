/*
 * Answers requests to list, find, change and delete chats. Chats come from one shared collection
 * and leave as records made with the current time, so stored chats do not reach the caller as they
 * are. Handlers that change a chat go through that same collection, and the next list shows the
 * result.
 */
import type { ChatHandlers } from "#shared/service/chat.ts"
import type { Chats } from "../chats/Chats.ts"
import { searchChats } from "../chats/searchChats.ts"
import { toRecord } from "../chats/StoredChat.ts"
import { scenes } from "../replies/scenes/scenes.ts"

export const chat = (
  chats: Chats,
  now: () => number
): Omit<ChatHandlers, "debugData" | "exportPersonalData"> => ({
  enabledFeatures: () => ["websearch", "imagegen", "canvas"],
  // A scene without a suggestion becomes an empty array, which flatMap drops.
  promptSuggestions: () => scenes.flatMap(({ suggestion }) => suggestion ?? []),
  byId: (id) => toRecord(chats.findToRead(id), now()),
  last(request) {
    const { cursor, limit, pinned } = request
    // The cursor is the time of the last chat on the page before, and the strict comparison keeps
    // that chat from coming twice. This relies on the list running from newest to oldest.
    const found = chats.list(request).filter(({ updatedAt }) => !cursor || updatedAt < cursor)
    // Pinned chats come all at once, whatever the limit.
    const items = (pinned ? found : found.slice(0, limit)).map((chat) => toRecord(chat, now()))
    const last = items.at(-1)
    // A cursor is given only if the page left something out: of 25 chats with a limit of 10, the
    // first two pages carry one and the third, with 5, does not. An empty page has none either.
    return last && items.length < found.length ? { items, nextCursor: last.updatedAt } : { items }
  },
  search: (request) =>
    searchChats(chats, request).map(({ chat, preview }) => ({
      chat: toRecord(chat, now()),
      preview
    })),
  privateContext: (chatId) => chats.placeOf(chatId),
  // An empty title is stored as null, so no blank title is kept.
  rename: (id, title) => void chats.change(id, { userTitle: title || null }),
  updateIntegrations: (id, integrations) => void chats.change(id, { integrations }),
  setPinned(chatId, pinned) {
    if (pinned) chats.pin({ chatId, previousChatId: null })
    else chats.change(chatId, { pinnedPlace: null })
  },
  movePinned: (place) => chats.pin(place),
  setPermission(id, permission) {
    // An archived chat is in no other list.
    const isArchived = permission === "read_only"
    // Archiving also unpins. For any other permission the key is left out, so a pinned chat keeps
    // its place.
    const change = { permission, ...(isArchived && { pinnedPlace: null }) }
    return { projectId: chats.change(id, change).projectId }
  },
  delete: (id) => chats.removeFrom(0, id)
})
