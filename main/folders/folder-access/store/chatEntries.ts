import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

type Entries = Readonly<Record<string, unknown>>

/** Something for each chat, and for each draft of one. */
export interface ChatEntries {
  readonly chats: Entries
  readonly drafts: Entries
}

/** Of whatever the file holds. Drafts are stored as well, and end with the app. */
export function toChatEntries(value: unknown): ChatEntries {
  const { chats, drafts } = isRecord(value) ? value : {}
  return { chats: isRecord(chats) ? chats : {}, drafts: isRecord(drafts) ? drafts : {} }
}

/** What the chat has there: nothing, an entry, or a list of them where several accounts have one. */
export function readEntries(entries: ChatEntries, key: ChatReference): readonly unknown[] {
  const [group, id] = placeOf(key)
  if (!Object.hasOwn(entries[group], id)) return []
  const value = entries[group][id]
  return Array.isArray(value) ? value : [value]
}

export function withEntries(
  entries: ChatEntries,
  key: ChatReference,
  ofChat: readonly unknown[]
): ChatEntries {
  const [group, id] = placeOf(key)
  const others = Object.entries(entries[group]).filter(([other]) => other !== id)
  const own = ofChat.length === 0 ? [] : [[id, ofChat.length === 1 ? ofChat[0] : ofChat] as const]
  return { ...entries, [group]: Object.fromEntries([...others, ...own]) }
}

const placeOf = (key: ChatReference): readonly [group: keyof ChatEntries, id: string] =>
  "chatId" in key ? ["chats", key.chatId] : ["drafts", key.draftKey]
