import { MAX_OLDER_MESSAGES, type OlderMessagesPage } from "#shared/service/bots/threads.ts"
import { emptyStream, type BotThreadStream } from "./BotThreadStream.ts"
import {
  EMPTY_EARLIER_HISTORY,
  nextOlderRequest,
  prependEarlierPage,
  type EarlierHistory,
  type OlderRequest
} from "./earlierHistory.ts"
import {
  joinCalls,
  joinEvents,
  joinReplayed,
  messagesBefore,
  prependOlderMessages
} from "./foldThread.ts"

/** The session that a thread runs, and what was read of those before it. Nothing is missing between. */
export interface KnownThread {
  readonly stream: BotThreadStream
  readonly earlier: EarlierHistory
}

export const NOTHING_KNOWN: KnownThread = { stream: emptyStream, earlier: EMPTY_EARLIER_HISTORY }

/** Of a session that has ended, so many messages are read again: its last ones may have been missed. */
const LAST_MESSAGES = 60

/** What a replay has left out of all that came since. Null when it goes on where this page has stopped. */
export function missedRequest(
  { stream }: KnownThread,
  fresh: BotThreadStream
): (OlderRequest & { readonly limit: number }) | null {
  const messages = stream.session?.messages ?? []
  const sessionId = messages[0]?.sessionId
  const first = fresh.session?.messages[0]
  if (sessionId === undefined) return null
  if (fresh.previousSessionId === sessionId) return { sessionId, limit: LAST_MESSAGES }
  const count = fresh.firstIndex - stream.firstIndex - messages.length
  const canBeRead = first?.sessionId === sessionId && count > 0 && count <= MAX_OLDER_MESSAGES
  return canBeRead ? { beforeMessageId: first.id, limit: count } : null
}

/** `missed` is null when nothing was, or when it can't be read: then older messages are read anew. */
export function withReplay(
  { stream, earlier }: KnownThread,
  fresh: BotThreadStream,
  missed: OlderMessagesPage | null
): KnownThread {
  if (missed && missed.sessionId === fresh.previousSessionId) {
    const ended = endedSession(stream, missed)
    const before = historyBefore(ended, earlier)
    return {
      stream: fresh,
      earlier: {
        pages: [...before.pages, ended],
        botEvents: joinEvents(before.botEvents, ended.botEvents),
        skippedToolCalls: joinCalls(before.skippedToolCalls, ended.skippedToolCalls)
      }
    }
  }
  const joined = joinReplayed(stream, missed ? prependOlderMessages(fresh, missed) : fresh)
  return { stream: joined, earlier: historyBefore(joined, earlier) }
}

/** All that is known of the session that the thread has left. */
function endedSession(stream: BotThreadStream, newest: OlderMessagesPage): OlderMessagesPage {
  const before = messagesBefore(stream, newest.firstIndex)
  if (before.length === 0) return newest
  return {
    ...newest,
    firstIndex: stream.firstIndex,
    messages: [...before, ...newest.messages],
    botEvents: joinEvents(stream.botEvents, newest.botEvents),
    skippedToolCalls: [...joinCalls(stream.skippedToolCalls, newest.skippedToolCalls)],
    previousSessionId: stream.previousSessionId
  }
}

const historyBefore = (
  { firstIndex, previousSessionId }: Pick<OlderMessagesPage, "firstIndex" | "previousSessionId">,
  earlier: EarlierHistory
): EarlierHistory =>
  firstIndex === 0 && earlier.pages.at(-1)?.sessionId === previousSessionId
    ? earlier
    : EMPTY_EARLIER_HISTORY

/** Leaves the thread as it is when something else lies before it by now. */
export function withOlderPage(
  known: KnownThread,
  request: OlderRequest,
  page: OlderMessagesPage
): KnownThread {
  const { stream, earlier } = known
  const next = nextOlderRequest(stream, earlier)
  const isNext =
    next?.sessionId === request.sessionId && next?.beforeMessageId === request.beforeMessageId
  if (!isNext) return known
  return request.sessionId === undefined
    ? { ...known, stream: prependOlderMessages(stream, page) }
    : { ...known, earlier: prependEarlierPage(earlier, page) }
}
