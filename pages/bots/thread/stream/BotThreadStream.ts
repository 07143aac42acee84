import type { BotEvents } from "#shared/records/bots/BotEvent.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"

/** What is known of a thread: the newest messages of its session, and what belongs to them. */
export interface BotThreadStream {
  /** Null until it has been told once. */
  readonly session: CodeSessionState | null
  /** Index, in the whole session, of the first message that is here. */
  readonly firstIndex: number
  readonly botEvents: BotEvents
  /** Calls that the bot has decided against. Nobody calls them work. */
  readonly skippedToolCalls: ReadonlySet<string>
  /** What the thread ran before. Known once all of the present session is here. */
  readonly previousSessionId: string | null
}

export const emptyStream: BotThreadStream = {
  session: null,
  firstIndex: 0,
  botEvents: {},
  skippedToolCalls: new Set(),
  previousSessionId: null
}
