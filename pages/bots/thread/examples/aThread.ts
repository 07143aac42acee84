/*
 * Builds example threads from a short list of what was said, together with the English copy and
 * the reading needed to turn them into items. The position of an entry in that list becomes its
 * turn number and the source of its message ids, so equal input gives equal ids. Events are not
 * put into messages: they go into a separate record under the message's idempotencyKey, which is
 * where toThreadItems looks for them.
 */
import { createTranslator } from "use-intl/core"
import type { BotEvents } from "#shared/records/bots/BotEvent.ts"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { CodeSessionMessage } from "#shared/service/code/messages.ts"
import { NO_APP_TOOLS } from "../apps/appTools.ts"
import texts from "../en.json" with { type: "json" }
import type { ThreadReading } from "../items/threadItems.ts"
import type { BotThreadStream } from "../stream/BotThreadStream.ts"
import { toThreadCopy } from "../words/useThreadCopy.ts"

/** In English, by the clock of Greenwich. */
export const copy = toThreadCopy(
  createTranslator({ locale: "en", messages: texts, namespace: "Bots.thread" }) as never,
  { locale: "en", timeZone: "UTC" }
)

export const reading: ThreadReading = {
  appTools: NO_APP_TOOLS,
  chonkNames: new Map([["watcher", "Market watcher"]]),
  threadTitles: new Map([["prices", "Prices of fish"]]),
  copy
}

export const aText = (text: string): ContentChunk => ({ type: "text", text })

/**
 * Without a result the call is still running. Any other result, null included, marks it done and
 * successful and is stored as JSON. The id is made of name and arguments, so two calls that agree
 * in both share one id.
 */
export const aCall = (
  name: string,
  publicArguments: Record<string, unknown>,
  result?: unknown
): ContentChunk => ({
  type: "tool_call",
  id: `${name} ${JSON.stringify(publicArguments)}`,
  name,
  isDone: result !== undefined,
  ...(result !== undefined && { success: true, publicResult: JSON.stringify(result) }),
  publicArguments
})

export interface Said {
  readonly at: string
  /** What its user has written. */
  readonly user?: string
  /**
   * Without user text these still produce a message of the user's role, with no content, for them
   * to hang on.
   */
  readonly events?: BotEvents[string]
  readonly bot?: readonly ContentChunk[]
  readonly isWriting?: true
  /**
   * Goes onto the bot's message, so it has no effect where bot is absent. An empty bot list is
   * enough to carry it.
   */
  readonly turnError?: CodeSessionMessage["turnError"]
}

/** A thread in which this was said, one after the other. */
export function aThread(said: readonly Said[]): BotThreadStream {
  const botEvents: Record<string, BotEvents[string]> = {}
  const messages = said.flatMap(
    ({ at, user, events, bot, isWriting, turnError }, turn): CodeSessionMessage[] => {
      const own = { sessionId: "session", turn, createdAt: at }
      // itemsOfQuestion takes a key that starts with "user-" as the session key. Turn 2 with
      // nothing but events gets the key "event-2" and the id "q2", and so has no session key.
      const key = user === undefined ? `event-${turn}` : `user-${turn}`
      if (events) botEvents[key] = events
      // An empty user text counts as asked: it gives a message without chunks.
      const isAsked = user !== undefined || events !== undefined
      // The question comes before the answer, and both share one turn and time. An entry with
      // neither gives no message.
      return [
        ...(isAsked
          ? [
              {
                ...own,
                id: `q${turn}`,
                idempotencyKey: key,
                role: "user" as const,
                status: "complete" as const,
                contentChunks: user ? [aText(user)] : []
              }
            ]
          : []),
        ...(bot
          ? [
              {
                ...own,
                id: `a${turn}`,
                role: "assistant" as const,
                status: isWriting ? ("generating" as const) : ("complete" as const),
                contentChunks: [...bot],
                ...(turnError && { turnError })
              }
            ]
          : [])
      ]
    }
  )
  return {
    session: { status: "waiting", messages, backgroundProcesses: [], subagents: [] },
    firstIndex: 0,
    botEvents,
    skippedToolCalls: new Set(),
    previousSessionId: null
  }
}
