import { stat } from "node:fs/promises"
import { homedir } from "node:os"
import { isAbsolute, join } from "node:path"
import type { z } from "zod"
import { appRequests } from "#shared/desktop/agent-runtime/appRequests.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  turnInputToAppServer,
  type AppServerPublicState,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"
import { isAppServerNotFound } from "../appServerErrorCode.ts"
import { readAppServerConfig } from "../creation/SessionSettings.ts"
import { uuidFromKey } from "../creation/uuidFromKey.ts"
import type { LocalBackend } from "../LocalBackend.ts"
import { BotWorkDeclined, BotWorkWaits, readAllowedFolder, type BotCards } from "./BotCards.ts"
import type { BotSession } from "./BotSessions.ts"
import { chooseStricterPolicy } from "./chooseStricterPolicy.ts"

const logger = getLogger("code-backend")

type Backend = Pick<
  LocalBackend,
  "attachedSessions" | "catalogue" | "catalogueConnection" | "host"
> & {
  readonly creation: Pick<LocalBackend["creation"], "create">
  readonly projects: Pick<LocalBackend["projects"], "canonicalCwd" | "createLocalProject">
}
type Start = (typeof appRequests)["dadiVud/start"]
type Send = (typeof appRequests)["dadiVud/send"]

type StartOrder = z.infer<Start["params"]> & {
  /** The bot's thread that the session works for. */
  readonly threadId?: string
}

interface OwnSession {
  readonly botWorkflowId: string
  readonly localSessionId: string
}

/** How a session of a bot stands. */
export interface BotSessionNews {
  readonly localSessionId: string
  readonly threadId: string
  readonly status: "working" | "waiting" | "idle" | "failed" | "gone"
  /** Of its agent, once it rests. */
  readonly lastWords: string | null
  readonly updatedAt: number
}

/** Does work on this machine for bots of the service. */
export class DadiVudHost {
  readonly #backend: Backend
  /** By the key of the order. */
  readonly #starting = new Map<string, Promise<BotSession>>()
  #cards: BotCards | null = null

  constructor(backend: Backend) {
    this.#backend = backend
  }

  /** For as long as this user's bots may work here. Without cards nothing begins. */
  readCardsFrom(cards: BotCards): () => void {
    this.#cards = cards
    return () => {
      if (this.#cards === cards) this.#cards = null
    }
  }

  /**
   * Begins what a card has allowed, once: asked again, it gives the same session, also when its user has deleted
   * that. All else fails with `BotWorkDeclined`.
   */
  async start(order: StartOrder): Promise<z.infer<Start["result"]>> {
    const { botWorkflowId, idempotencyKey } = order
    const known = this.#sessions.ofCard(botWorkflowId, idempotencyKey)
    const { sessionId } = known ?? (await this.#startOnce(order))
    return { localSessionId: sessionId, turnId: await this.#firstTurnOf(sessionId) }
  }

  async send(input: z.infer<Send["params"]>): Promise<z.infer<Send["result"]>> {
    const { botWorkflowId, localSessionId, text, senderSessionId, delivery } = input
    this.#requireOwn(input)
    const key = await botKey(botWorkflowId, input.idempotencyKey)
    const session = await this.#backend.attachedSessions.require(localSessionId, "hostSend")
    const { turnId } = await session.enqueueMessage(
      turnInputToAppServer([{ type: "text", text }]),
      { idempotencyKey: key, clientMessageId: key },
      {
        sender: { sessionId: senderSessionId, title: "Oska" },
        ...(delivery !== undefined && { delivery })
      }
    )
    // Its bot may have been gone, and is there again.
    this.#sessions.change(localSessionId, { hasEnded: false, isUsers: false })
    return { turnId: turnId ?? null }
  }

  /** Ends the turn. The session stays for its user. */
  async stop(session: OwnSession): Promise<void> {
    this.#requireOwn(session)
    await this.#interrupt(session.localSessionId)
  }

  /** The bot has gone, or one of its threads: what its sessions do here ends, with all that they have started. */
  async endWork(botWorkflowId: string, threadId?: string): Promise<void> {
    await Promise.allSettled(this.#starting.values())
    const ending = this.#sessions
      .ofBot(botWorkflowId)
      .filter((one) => !one.hasEnded && (threadId === undefined || one.threadId === threadId))
    const ends = await Promise.allSettled(
      ending.map(async ({ sessionId, isUsers }) => {
        if (!isUsers) await this.#interrupt(sessionId, { withLoops: true })
        this.#sessions.change(sessionId, { hasEnded: true })
      })
    )
    const failure = ends.find((end) => end.status === "rejected")
    if (failure) throw failure.reason
  }

  /** Those whose sessions here may still work. */
  get activeBots(): ReadonlySet<string> {
    return this.#sessions.activeBots
  }

  /** The bot's threads that are at work here, as far as the service has heard, or begin again by themselves. */
  workingThreads(botWorkflowId: string): ReadonlySet<string> {
    const hasLoops = (id: string): boolean =>
      (this.#backend.attachedSessions.get(id)?.state.session.loops.length ?? 0) > 0
    const working = this.#sessions
      .ofBot(botWorkflowId)
      .filter(({ hasEnded, isUsers }) => !hasEnded && !isUsers)
      .filter(({ heard, sessionId }) => isAtWork(heard?.status) || hasLoops(sessionId))
    return new Set(working.flatMap(({ threadId }) => threadId ?? []))
  }

  isOf(botWorkflowId: string, sessionId: string): boolean {
    return this.#sessions.get(sessionId)?.botWorkflowId === botWorkflowId
  }

  /** How its sessions stand, where the service hasn't heard of it. */
  async readNews(botWorkflowId: string): Promise<readonly BotSessionNews[]> {
    const sessions = this.#sessions
      .ofBot(botWorkflowId)
      .filter(({ cardId, hasEnded }) => cardId !== null && !hasEnded)
    const news = await Promise.all(sessions.map((session) => this.#readNewsOf(session)))
    return news.flatMap((one) => one ?? [])
  }

  /** The service has heard of it. */
  noteHeard(news: readonly BotSessionNews[]): void {
    for (const { localSessionId, status, updatedAt } of news) {
      this.#sessions.change(localSessionId, { heard: { status, updatedAt } })
    }
  }

  get #sessions() {
    return this.#backend.host.botSessions
  }

  #requireOwn({ botWorkflowId, localSessionId }: OwnSession): void {
    if (this.isOf(botWorkflowId, localSessionId)) return
    throw new BotWorkDeclined("The bot has not started this session")
  }

  #startOnce(order: StartOrder): Promise<BotSession> {
    const key = `${order.botWorkflowId}:${order.idempotencyKey}`
    const known = this.#starting.get(key)
    if (known) return known
    const starting = this.#startNew(order).finally(() => this.#starting.delete(key))
    this.#starting.set(key, starting)
    return starting
  }

  async #startNew(order: StartOrder): Promise<BotSession> {
    const { botWorkflowId, idempotencyKey, prompt, title, model, threadId } = order
    if (!this.#cards) throw new BotWorkWaits("Nobody is there to read what the user has allowed")
    const folder = await this.#findFolder(await readAllowedFolder(this.#cards, order))
    const approvalPolicy = await this.#readStricterPolicy(order.approvalPolicy)
    const starter = this.#sessions.get(order.starterSessionId ?? "")
    const { id } = await this.#backend.creation.create(
      {
        hostKind: "local",
        projectId: await this.dadiVudProjectId(folder),
        idempotencyKey: await botKey(botWorkflowId, idempotencyKey),
        content: [{ type: "text", text: prompt }],
        ...(title != null && { title }),
        ...(starter?.botWorkflowId === botWorkflowId && { startedBySessionId: starter.sessionId }),
        spawned: true,
        config: {
          ...(model != null && { model }),
          ...(approvalPolicy !== null && { approvalPolicy })
        }
      },
      folder
    )
    const place = { cardId: idempotencyKey, threadId: threadId ?? null, folder }
    return this.#sessions.add({ sessionId: id, botWorkflowId, ...place })
  }

  /** The project that begins in the folder, or a new one for it. */
  async dadiVudProjectId(folder: string): Promise<string> {
    const name = folder.split("/").findLast((part) => part !== "") ?? folder
    return (await this.#backend.projects.createLocalProject(folder, name)).id
  }

  /** Without links on the way, so that nothing in it leads elsewhere later. */
  async #findFolder(named: string): Promise<string> {
    const path = /^~(?:\/|$)/.test(named) ? join(homedir(), named.slice(1)) : named
    const isFolder = isAbsolute(path) && (await stat(path).catch(() => null))?.isDirectory()
    if (!isFolder) throw new Error(`There is no folder ${named}`)
    return this.#backend.projects.canonicalCwd(path)
  }

  async #readStricterPolicy(asked: string | null | undefined): Promise<string | null> {
    if (asked == null) return null
    const { activeApprovalPolicy } = await readAppServerConfig(
      await this.#backend.catalogueConnection()
    )
    const policy = chooseStricterPolicy(activeApprovalPolicy, asked)
    return policy === activeApprovalPolicy ? null : policy
  }

  async #interrupt(sessionId: string, { withLoops = false } = {}): Promise<void> {
    const { attachedSessions } = this.#backend
    try {
      const { loops, status } = (await this.#readState(sessionId)).session
      const endedLoops = withLoops ? loops : []
      const isAtWork = status.activeTurnId !== undefined
      const isOpen = attachedSessions.get(sessionId) !== undefined
      if (!isAtWork && !isOpen && endedLoops.length === 0) return
      const session = await attachedSessions.require(sessionId, "interrupt")
      for (const { id } of endedLoops) await session.deleteLoop(id)
      await session.interruptRunningWork("Stopped by the bot that has started it")
    } catch (error) {
      if (!isAppServerNotFound(error)) throw error
    }
  }

  async #readNewsOf(session: BotSession): Promise<BotSessionNews | null> {
    const { sessionId, threadId, heard } = session
    const isOpen = this.#backend.attachedSessions.get(sessionId) !== undefined
    const isSettled = heard !== null && !isAtWork(heard.status)
    // One that rests and that nobody has opened since says nothing new.
    if (threadId === null || (isSettled && !isOpen)) return null
    const place = { localSessionId: sessionId, threadId }
    let state: AppServerPublicState
    try {
      state = await this.#readState(sessionId)
    } catch (error) {
      if (isAppServerNotFound(error)) {
        return { ...place, status: "gone", lastWords: null, updatedAt: Date.now() }
      }
      // It must not keep the others from being heard of.
      logger.debug(`Session ${sessionId} of a bot can't be read: ${String(error)}`)
      return null
    }
    const status = statusOf(state)
    const updatedAt = state.session.bumpedAt
    const isResting = status === "idle" || status === "failed"
    const isHeard = heard?.status === status && (!isResting || heard.updatedAt >= updatedAt)
    if (isHeard) return null
    if (isSettled && isAtWork(status) && isBegunByUser(state)) {
      this.#sessions.change(sessionId, { isUsers: true })
    }
    return { ...place, status, updatedAt, lastWords: isResting ? readLastWords(state) : null }
  }

  async #readState(sessionId: string): Promise<AppServerPublicState> {
    const { attachedSessions, catalogue } = this.#backend
    const open = attachedSessions.get(sessionId)
    return (open ?? (await catalogue.readLocalSession(sessionId))).state
  }

  async #firstTurnOf(sessionId: string): Promise<string | null> {
    try {
      const { state } = await this.#backend.catalogue.readLocalSession(sessionId)
      return state.turns[0]?.id ?? null
    } catch {
      return null
    }
  }
}

const isAtWork = (status: string | undefined): boolean =>
  status === "working" || status === "waiting"

function statusOf({ session }: AppServerPublicState): BotSessionNews["status"] {
  switch (session.status.type) {
    case "running":
      return "working"
    case "blocked":
      return "waiting"
    case "failed":
      return "failed"
    default:
      return "idle"
  }
}

/** Whether the session's user has begun the latest turn. What bots send is queued. */
function isBegunByUser({ turns, history }: AppServerPublicState): boolean {
  const turn = turns.at(-1)
  const input = history.entries.find(({ id }) => id === turn?.inputEntryId)
  return turn?.queueItemId === undefined && input?.type === "message" && !input.origin
}

function readLastWords({ history }: AppServerPublicState): string | null {
  const said = history.entries.findLast(
    (entry) => entry.type === "message" && entry.role === "assistant"
  )
  if (said?.type !== "message") return null
  const text = said.content.flatMap((block) => (block.type === "text" ? block.text : [])).join("")
  return text.trim() || null
}

/** A request that comes again does its work once. */
const botKey = (botWorkflowId: string, idempotencyKey: string): Promise<string> =>
  uuidFromKey(`${botWorkflowId}:${idempotencyKey}`)

/** The runtime passes on what bots want. It has no say in whether they may. */
export function answerDadiVudRequests(
  connection: RpcAppServerConnection,
  host: DadiVudHost
): () => void {
  const { "dadiVud/start": start, "dadiVud/send": send } = appRequests
  const stops = [
    connection.answerRequests("dadiVud/start", async (input) =>
      host.start(start.params.parse(input))
    ),
    connection.answerRequests("dadiVud/send", async (input) => host.send(send.params.parse(input)))
  ]
  return () => {
    for (const stop of stops) stop()
  }
}
