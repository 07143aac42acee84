import type { OlderMessagesPage } from "#shared/service/bots/threads.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import type { BotThreadStream } from "./BotThreadStream.ts"
import { joinCalls, joinEvents } from "./foldThread.ts"

/** What was read of the sessions that a thread ran before its present one. */
export interface EarlierHistory extends Pick<BotThreadStream, "botEvents" | "skippedToolCalls"> {
  /** The oldest first. */
  readonly pages: readonly OlderMessagesPage[]
}

export const EMPTY_EARLIER_HISTORY: EarlierHistory = {
  pages: [],
  botEvents: {},
  skippedToolCalls: new Set()
}

/** What to ask for next: more of the present session, or more of an earlier one. */
export interface OlderRequest {
  readonly sessionId?: string
  readonly beforeMessageId?: string | null
}

/** Null when the thread begins with what is here. */
export function nextOlderRequest(
  { session, firstIndex, previousSessionId }: BotThreadStream,
  { pages: [oldest] }: EarlierHistory
): OlderRequest | null {
  if (!session) return null
  if (oldest) {
    const { sessionId, messages } = oldest
    if (oldest.firstIndex > 0) return { sessionId, beforeMessageId: messages[0]?.id ?? null }
    return toSession(oldest.previousSessionId)
  }
  if (firstIndex > 0) return { beforeMessageId: session.messages[0]?.id ?? null }
  return toSession(previousSessionId)
}

const toSession = (sessionId: string | null): OlderRequest | null =>
  sessionId === null ? null : { sessionId }

export const prependEarlierPage = (
  { pages, botEvents, skippedToolCalls }: EarlierHistory,
  page: OlderMessagesPage
): EarlierHistory => ({
  pages: [page, ...pages],
  botEvents: joinEvents(page.botEvents, botEvents),
  skippedToolCalls: joinCalls(skippedToolCalls, page.skippedToolCalls)
})

/** A thread as people see it: one conversation, whatever it ran in. */
export function withEarlierHistory(
  stream: BotThreadStream,
  earlier: EarlierHistory
): BotThreadStream {
  const { session } = stream
  if (!session || earlier.pages.length === 0) return stream
  return {
    ...stream,
    session: { ...session, messages: [...earlier.pages.flatMap(readPage), ...session.messages] },
    botEvents: joinEvents(earlier.botEvents, stream.botEvents),
    skippedToolCalls: joinCalls(stream.skippedToolCalls, earlier.skippedToolCalls)
  }
}

/** The same messages whenever a page is read again: what draws them compares. */
const readPages = new WeakMap<OlderMessagesPage, readonly CodeSessionMessage[]>()

/** Ids count within a session alone. */
function readPage(page: OlderMessagesPage): readonly CodeSessionMessage[] {
  const known = readPages.get(page)
  if (known) return known
  const messages = page.messages.map((message) => ({
    ...asEnded(message),
    id: `${page.sessionId}/${message.id}`
  }))
  readPages.set(page, messages)
  return messages
}

/** A session that is over finishes nothing any more. */
export function asEnded(message: CodeSessionMessage): CodeSessionMessage {
  const isOpen = message.contentChunks.some(isOpenCall)
  if (message.status === "complete" && !isOpen) return message
  return {
    ...message,
    status: "complete",
    contentChunks: message.contentChunks.map((chunk) =>
      isOpenCall(chunk) ? { ...chunk, isDone: true, isInterrupted: true } : chunk
    )
  }
}

const isOpenCall = (chunk: CodeSessionMessage["contentChunks"][number]): boolean =>
  chunk.type === "tool_call" && !chunk.isDone
