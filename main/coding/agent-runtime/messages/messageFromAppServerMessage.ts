/*
 * Builds the transcript's record of a message entry and keeps it per entry object, so that an
 * unchanged message keeps its identity from one read to the next. A kept record serves only for
 * the same turn and the same session id; a call with others builds a new one, which takes its
 * place.
 */
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { isoTime } from "../records/isoTime.ts"
import { deepFreeze } from "../replica/deepFreeze.ts"
import { displayContentChunks } from "./displayContentChunks.ts"
import type { EntryOf } from "./Entry.ts"

type MessageEntry = EntryOf<"message">

interface BuiltMessage {
  readonly turn: number
  readonly codeSessionId: string | undefined
  readonly message: CodeSessionMessage
}
/**
 * Holds one record per entry, so reading by turns under two session ids builds the message each
 * time.
 */
const messagesByEntry = new WeakMap<object, BuiltMessage>()

/** The very same record for the same entry, as long as it stands in the same place. */
export function memoizedMessage(
  entry: MessageEntry,
  turn: number,
  codeSessionId?: string
): CodeSessionMessage {
  const known = messagesByEntry.get(entry)
  if (known?.turn === turn && known.codeSessionId === codeSessionId) return known.message
  const message = deepFreeze(messageFromAppServerMessage(entry, turn, codeSessionId))
  messagesByEntry.set(entry, { turn, codeSessionId, message })
  return message
}

/**
 * With an origin, the text blocks of the content are shown even where there is display content
 * too. Without one, display content goes first and the text blocks stand in when it is absent.
 */
export function messageFromAppServerMessage(
  entry: MessageEntry,
  turn: number,
  codeSessionId?: string
): CodeSessionMessage {
  const { id, role, source, messageContext, origin } = entry
  return {
    id,
    // The page has chosen it, and finds its own message again by it.
    idempotencyKey: id,
    sessionId: codeSessionId ?? entry.sessionId,
    role,
    status: entry.generationStatus === "in_progress" ? "generating" : "complete",
    turn,
    createdAt: isoTime(entry.createdAt),
    contentChunks: origin ? messageTextChunks(entry) : userMessageChunks(entry),
    ...(source !== undefined && { source }),
    ...(messageContext && { messageContext }),
    ...(origin && { origin })
  }
}

const userMessageChunks = (entry: MessageEntry): ContentChunk[] =>
  entry.userDisplayContent
    ? displayContentChunks(entry.userDisplayContent.content)
    : messageTextChunks(entry)

/** A message without words is one with an empty text. */
export function messageTextChunks({ content }: Pick<MessageEntry, "content">): ContentChunk[] {
  // Blocks of other types are left out, and each text block stays a chunk of its own.
  const chunks = content
    .filter((block) => block.type === "text")
    .map(({ text }) => ({ type: "text" as const, text }))
  return chunks.length > 0 ? chunks : [{ type: "text", text: "" }]
}
