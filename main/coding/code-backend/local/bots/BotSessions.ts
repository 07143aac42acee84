import { z } from "zod"
import type { SettingsStore } from "../../../../base/settings/index.ts"

const KEY = "botSessions"
/** An order comes again within days, if at all. */
const MAX_REMEMBERED = 1000

const BotSessionSchema = z.object({
  sessionId: z.string(),
  botWorkflowId: z.string(),
  /** The card that has allowed it. Null for one that another session of the bot has started. */
  cardId: z.string().nullable(),
  /** The bot's thread that it works for. Null where nobody has said so. */
  threadId: z.string().nullable(),
  /** Neither it nor what it starts leaves this folder. */
  folder: z.string(),
  /** How it stood when the service last heard of it, and since when. */
  heard: z.object({ status: z.string(), updatedAt: z.number() }).nullable(),
  /** Its user goes on with it since it had come to rest: that turn is not the bot's, nor ends with it. */
  isUsers: z.boolean().default(false),
  /** Its bot has gone, and so has its work. */
  hasEnded: z.boolean()
})
export type BotSession = z.infer<typeof BotSessionSchema>

/**
 * Which sessions bots have started on this machine, and by whose leave. It outlives the sessions: a card that
 * was used once begins nothing more.
 */
export class BotSessions {
  readonly #settings: Pick<SettingsStore, "getSetting" | "setSetting">
  /** By the session's id, the oldest first. */
  readonly #sessions: Map<string, BotSession>

  constructor(settings: Pick<SettingsStore, "getSetting" | "setSetting">) {
    this.#settings = settings
    const stored = z.array(BotSessionSchema).safeParse(settings.getSetting(KEY)).data ?? []
    this.#sessions = new Map(stored.map((session) => [session.sessionId, session]))
  }

  get(sessionId: string): BotSession | undefined {
    return this.#sessions.get(sessionId)
  }

  ofBot(botWorkflowId: string): readonly BotSession[] {
    return [...this.#sessions.values()].filter((one) => one.botWorkflowId === botWorkflowId)
  }

  ofCard(botWorkflowId: string, cardId: string): BotSession | undefined {
    return this.ofBot(botWorkflowId).find((session) => session.cardId === cardId)
  }

  /** Bots whose sessions here may still work. */
  get activeBots(): ReadonlySet<string> {
    const active = [...this.#sessions.values()].filter(({ hasEnded }) => !hasEnded)
    return new Set(active.map(({ botWorkflowId }) => botWorkflowId))
  }

  add(session: Omit<BotSession, "heard" | "isUsers" | "hasEnded">): BotSession {
    const added = { ...session, heard: null, isUsers: false, hasEnded: false }
    this.#sessions.set(session.sessionId, added)
    this.#save()
    return added
  }

  change(
    sessionId: string,
    change: Partial<Pick<BotSession, "heard" | "isUsers" | "hasEnded">>
  ): void {
    const session = this.#sessions.get(sessionId)
    if (!session) return
    this.#sessions.set(sessionId, { ...session, ...change })
    this.#save()
  }

  #save(): void {
    this.#settings.setSetting(KEY, [...this.#sessions.values()].slice(-MAX_REMEMBERED))
  }
}
