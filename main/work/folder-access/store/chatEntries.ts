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

export function readEntry(entries: ChatEntries, key: ChatReference): unknown {
  const [group, id] = placeOf(key)
  return Object.hasOwn(entries[group], id) ? entries[group][id] : undefined
}

/** Without an entry, what was there goes. */
export function withEntry(entries: ChatEntries, key: ChatReference, entry: unknown): ChatEntries {
  const [group, id] = placeOf(key)
  const others = Object.entries(entries[group]).filter(([other]) => other !== id)
  const own = entry === undefined ? [] : [[id, entry] as const]
  return { ...entries, [group]: Object.fromEntries([...others, ...own]) }
}

const placeOf = (key: ChatReference): readonly [group: keyof ChatEntries, id: string] =>
  "chatId" in key ? ["chats", key.chatId] : ["drafts", key.draftKey]
