/*
 * Goes through a person's chats one by one, ignoring case, until enough are found. The first
 * matching message of a chat gives a preview with the found text in bold; a match in the title
 * alone gives a null preview.
 */
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { ChatSearchRequest } from "#shared/service/chat.ts"
import type { Chats } from "./Chats.ts"
import type { StoredChat } from "./StoredChat.ts"

/** So much of a message stands around what was found in it. */
const charactersAround = 60

/** The chats that hold the text in their title or in a message that is shown. */
export function searchChats(
  chats: Chats,
  { search, productType, limit }: ChatSearchRequest
): readonly { readonly chat: StoredChat; readonly preview: string | null }[] {
  const wanted = search.toLowerCase()
  const found = []
  for (const chat of chats.listAll(productType)) {
    // Checked before the next chat is opened, so nothing more is read once the limit is reached.
    if (found.length === limit) break
    const preview = findPreview(chats.open(chat.id).page(turnsRead).items, wanted)
    const title = chat.userTitle ?? chat.foundTitle.text
    if (preview !== null || title.toLowerCase().includes(wanted)) found.push({ chat, preview })
  }
  return found
}

/**
 * Text outside this one page of a chat is found only if the title holds it too.
 */
const turnsRead = 50

function findPreview(messages: readonly ChatMessage[], wanted: string): string | null {
  for (const { content, contentChunks } of messages) {
    const text =
      contentChunks?.map((chunk) => (chunk.type === "text" ? chunk.text : "")).join(" ") ||
      (content ?? "")
    const start = text.toLowerCase().indexOf(wanted)
    if (start === -1) continue
    const end = start + wanted.length
    const around = text.slice(Math.max(0, start - charactersAround), start)
    // A cut this far in may fall inside a word. With start at 100 the slice begins at 40, and
    // everything up to its first space is dropped.
    const before = start > charactersAround ? around.replace(/^\S*\s/, "") : around
    return `${before}<b>${text.slice(start, end)}</b>${text.slice(end, end + charactersAround)}`
  }
  return null
}
