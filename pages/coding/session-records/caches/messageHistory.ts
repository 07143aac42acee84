/*
 * Keeps the cached message history of a session in step with what is stored, shown live or cut
 * out. New messages go to the newest page and lose their older copies elsewhere; cuts drop turns
 * in place and may cause a new fetch. Each change makes new objects for what it touches, on which
 * the flat list relies, as it is remembered by the identity of the history.
 */
import type { QueryClient } from "@tanstack/react-query"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  dropLiveMessagesResolvedByHistory,
  getMessageReconciliationKey,
  mergeAndDedupeMessages
} from "../model/messageOrder.ts"
import { setSessionMessagesInfiniteData, type MessageHistory } from "./cacheEntries.ts"

/**
 * Weak, so that a flat list goes when its history is dropped.
 */
const flatMessages = new WeakMap<MessageHistory, readonly CodeSessionMessage[]>()

/** The oldest first. The same history gives the very same list. */
export function selectFlatSessionMessages(
  history: MessageHistory | undefined
): readonly CodeSessionMessage[] | undefined {
  if (!history) return undefined
  const known = flatMessages.get(history)
  if (known) return known
  // Pages and the messages in them both run from the newest, so both are turned: [[8, 7], [6, 5]]
  // becomes 5, 6, 7, 8.
  const messages = history.pages.toReversed().flatMap((page) => page.messages.toReversed())
  flatMessages.set(history, messages)
  return messages
}

/**
 * Without a cached history nothing is written: an entry with this message alone would pass for the
 * whole conversation.
 */
export const upsertPersistedMessageToCache = (
  queryClient: QueryClient,
  message: CodeSessionMessage
): void =>
  setSessionMessagesInfiniteData(
    queryClient,
    { sessionId: message.sessionId },
    (history) => history && putIntoHistory(history, [message])
  )

/** Keeps what the live session has shown and the history does not have yet. */
export function retainLiveSessionMessagesInCache(
  queryClient: QueryClient,
  sessionId: string,
  liveMessages: readonly CodeSessionMessage[]
): void {
  if (liveMessages.length === 0) return
  setSessionMessagesInfiniteData(queryClient, { sessionId }, (history) => {
    if (!history) return history
    const known = history.pages.flatMap(({ messages }) => messages)
    // Compared with all loaded pages, not just the newest one.
    const missing = dropLiveMessagesResolvedByHistory(known, liveMessages)
    return missing.length === 0 ? history : putIntoHistory(history, missing)
  })
}

/**
 * A message that stands in an older page moves to the first: turn 6 put into [[8, 7], [6, 5]]
 * gives [[8, 7, 6], [5]].
 */
function putIntoHistory(
  history: MessageHistory,
  messages: readonly CodeSessionMessage[]
): MessageHistory {
  const [first, ...others] = history.pages
  if (!first) return history
  const keys = new Set(messages.map(getMessageReconciliationKey))
  const isElsewhere = (message: CodeSessionMessage): boolean =>
    keys.has(getMessageReconciliationKey(message))
  // The merge gives the oldest first, while a page has the newest first.
  const newest = mergeAndDedupeMessages([...first.messages, ...messages]).toReversed()
  const older = others.map((page) => dropFromPage(page, isElsewhere))
  return { ...history, pages: [{ ...first, messages: newest }, ...older] }
}

const dropFromPage = (
  page: MessageHistory["pages"][number],
  test: (message: CodeSessionMessage) => boolean
) =>
  page.messages.some(test)
    ? { ...page, messages: page.messages.filter((message) => !test(message)) }
    : page

/** Turns that are no longer part of the conversation, both ends included. */
export interface HistoryCut {
  readonly fromTurn: number
  readonly throughTurn: number
}

/**
 * Forgets turns that were cut out. A page's cursor is the name of its oldest message: when that one goes
 * there is no way to the page before, and so the history is read anew.
 */
export function dropSessionMessagesInHistoryCut(
  queryClient: QueryClient,
  sessionId: string,
  { fromTurn, throughTurn }: HistoryCut
): void {
  const isCut = ({ turn }: CodeSessionMessage): boolean => turn >= fromTurn && turn <= throughTurn
  // Set inside the updater, which `setEntry` runs before it returns, so it can be read right
  // after.
  let hasLostOlderTurns = false
  setSessionMessagesInfiniteData(queryClient, { sessionId }, (history) => {
    if (!history?.pages.some(({ messages }) => messages.some(isCut))) return history
    const pages = history.pages.map((page) => {
      const oldest = findOldest(page.messages)
      const kept = dropFromPage(page, isCut)
      // The page is judged as it was before the cut; afterwards its oldest message would be
      // another one.
      return oldest && isCut(oldest) ? { messages: kept.messages, nextCursor: null } : kept
    })
    // Older turns are asked for with the last page's cursor, so a null in an earlier page does no
    // harm. Nor does a cut at the very start, where that cursor was null before.
    hasLostOlderTurns =
      history.pages.at(-1)!.nextCursor !== null && pages.at(-1)!.nextCursor === null
    return { ...history, pages }
  })
  if (!hasLostOlderTurns) return
  void queryClient.invalidateQueries({
    queryKey: codeTrpcKeys.sessions.messages.infiniteQueryKey({ sessionId }),
    exact: true
  })
}

/**
 * Goes by turn, not by position; of equal turns the first in the page is taken.
 */
const findOldest = (messages: readonly CodeSessionMessage[]): CodeSessionMessage | undefined =>
  messages.reduce<CodeSessionMessage | undefined>(
    (oldest, message) => (oldest && oldest.turn <= message.turn ? oldest : message),
    undefined
  )
