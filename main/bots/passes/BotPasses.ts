import type { z } from "zod"
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { toWorkflowExecutionId } from "#shared/records/bots/botIds.ts"
import { BotStandingSchema } from "#shared/records/bots/BotState.ts"
import {
  desktopRoutes,
  type DesktopOrder,
  type DesktopReport
} from "#shared/service/bots/desktop.ts"
import { waitAtMost } from "../../base/waits/index.ts"
import { AppServerConnectionError } from "../../coding/agent-runtime/index.ts"
import { BotWorkDeclined, BotWorkWaits, type DadiVudHost } from "../../coding/code-backend/index.ts"
import { refusesCanStartLocal, type DadiVudClient } from "../dadiVudClient.ts"
import type { BotNotices } from "../notices/BotNotices.ts"
import { pause } from "../pause.ts"
import type { BotComputer } from "./BotComputer.ts"

/** A pass that the service has held was no hurry. */
const HELD_MS = 1000
/** What takes longer is reported by a later pass. */
const ORDERS_LIMIT_MS = 5000

/** "ended": it may run again later. "ended_for_good": only its user begins it anew. */
export type PassOutcome = "continue" | "ended" | "ended_for_good"

type Result = Extract<DesktopReport, { readonly result: unknown }>["result"]

export interface BotPassesOptions {
  readonly botId: string
  readonly client: DadiVudClient
  readonly user: AccountIdentity
  readonly computer: BotComputer
  readonly notices: Pick<BotNotices, "tell" | "closeAnswered">
  readonly nameOf: (botId: string) => string
  /** Tells of a session that was started or reached, for the log. */
  readonly onReport: (line: string) => void
}

/**
 * Does on this machine what one bot wants. The service holds each pass until there is something to do or to say;
 * the next one reports what came of it. Orders come again until then, so nothing is lost with the app.
 */
export class BotPasses {
  readonly botWorkflowId: string
  readonly #options: BotPassesOptions
  /** By the order's key, what the service hasn't heard yet. */
  readonly #results = new Map<string, Result>()
  readonly #underWay = new Map<string, Promise<void>>()
  /** Orders that were tried and can't be settled yet. */
  readonly #waiting = new Set<string>()
  /** Ends the held call when there is something to report. */
  #held = new AbortController()
  #afterNote: string | null = null
  /** Passes in a row that came back at once with nothing in them. */
  #emptyPasses = 0
  #knowsCanStartLocal = true

  constructor(options: BotPassesOptions) {
    this.#options = options
    this.botWorkflowId = toWorkflowExecutionId({ ...options.user, botId: options.botId })
  }

  /** Its sessions here may have changed. What the service has to hear doesn't wait. */
  async lookForNews(sessionId?: string): Promise<void> {
    const host = await this.#options.computer.findHost()
    if (!host || (sessionId !== undefined && !host.isOf(this.botWorkflowId, sessionId))) return
    if ((await host.readNews(this.botWorkflowId)).length > 0) this.#hurry()
  }

  /** Takes as long as the service holds it. */
  async run(signal: AbortSignal): Promise<PassOutcome> {
    const { botId, computer, notices, nameOf } = this.#options
    const waitMs = computeBackoffDelay(this.#emptyPasses, { baseMs: 1000, jitter: "none" })
    await pause(waitMs, AbortSignal.any([signal, this.#held.signal]))
    // From here on, what happens belongs to the next pass.
    this.#held = new AbortController()
    const host = await computer.findHost()
    const news = (await host?.readNews(this.botWorkflowId)) ?? []
    const results = [...this.#results]
    const began = performance.now()
    const answer = await this.#ask([...results.map(toReport), ...news], signal)
    if (!answer) return "continue"
    host?.noteHeard(news)
    for (const [key] of results) this.#results.delete(key)

    const isNew =
      answer.notes.length > 0 ||
      answer.orders.some(
        (order) => !this.#isKnown(order) && !this.#waiting.has(order.idempotencyKey)
      )
    const isEmpty = !isNew && results.length === 0 && news.length === 0
    const isHeld = performance.now() - began >= HELD_MS
    this.#emptyPasses = isEmpty && !isHeld ? this.#emptyPasses + 1 : 0

    this.#afterNote = answer.notes.at(-1)?.noteId ?? this.#afterNote
    await Promise.all([
      notices.tell(botId, nameOf(botId), answer.notes),
      notices.closeAnswered(botId),
      answer.outcome === "ended_for_good"
        ? host?.endWork(this.botWorkflowId)
        : this.#carryOut(answer.orders)
    ])
    if (host) await this.#endArchived(host)
    return answer.outcome
  }

  #hurry(): void {
    this.#held.abort()
  }

  /** Undefined when the call was ended for a report. */
  async #ask(
    reports: readonly DesktopReport[],
    signal: AbortSignal
  ): Promise<z.infer<typeof desktopRoutes.pass.output> | undefined> {
    const { botId, client, computer } = this.#options
    const { clientId, machine } = computer
    const held = this.#held.signal
    const canStartLocal = await computer.canStartLocal()
    try {
      const answer = await client.desktop.pass.mutate(
        {
          botId,
          clientId,
          machine,
          ...(this.#knowsCanStartLocal && { canStartLocal }),
          reports: [...reports],
          afterNote: this.#afterNote
        },
        { signal: AbortSignal.any([signal, held]) }
      )
      return desktopRoutes.pass.output.parse(answer)
    } catch (error) {
      if (held.aborted && !signal.aborted) return undefined
      if (!this.#knowsCanStartLocal || !refusesCanStartLocal(error)) throw error
      this.#knowsCanStartLocal = false
      return this.#ask(reports, signal)
    }
  }

  #isKnown({ idempotencyKey }: DesktopOrder): boolean {
    return this.#results.has(idempotencyKey) || this.#underWay.has(idempotencyKey)
  }

  /** One after the other, as the bot has said them. */
  async #carryOut(orders: readonly DesktopOrder[]): Promise<void> {
    const earlier = [...this.#underWay.values()]
    const ordered = orders.filter((order) => !this.#isKnown(order))
    const work = this.#settleAll(ordered, earlier)
    for (const { idempotencyKey } of ordered) this.#underWay.set(idempotencyKey, work)
    if (await waitAtMost(ORDERS_LIMIT_MS, work)) return
    void work.finally(() => this.#hurry())
  }

  async #settleAll(
    orders: readonly DesktopOrder[],
    earlier: readonly Promise<void>[]
  ): Promise<void> {
    await Promise.allSettled(earlier)
    for (const order of orders) {
      await this.#settle(order)
      this.#underWay.delete(order.idempotencyKey)
    }
  }

  async #settle(order: DesktopOrder): Promise<void> {
    const { idempotencyKey } = order
    const result = await this.#readResult(order)
    if (!result) {
      this.#waiting.add(idempotencyKey)
      return
    }
    this.#waiting.delete(idempotencyKey)
    this.#results.set(idempotencyKey, result)
    this.#options.onReport(`${this.#options.botId}: ${order.kind} ${result.kind}`)
  }

  /** Null for an order that waits. It comes again. */
  async #readResult(order: DesktopOrder): Promise<Result | null> {
    try {
      const host = await this.#options.computer.startHost()
      if (!host) return null
      return { kind: "done", localSessionId: await this.#perform(host, order) }
    } catch (error) {
      if (error instanceof BotWorkDeclined) return { kind: "declined" }
      if (error instanceof BotWorkWaits || error instanceof AppServerConnectionError) return null
      return { kind: "failed", reason: messageOf(error) }
    }
  }

  async #perform(host: DadiVudHost, order: DesktopOrder): Promise<string> {
    const { botWorkflowId } = this
    const { idempotencyKey } = order
    switch (order.kind) {
      case "start": {
        const { threadId, title, folder, prompt, approvalPolicy } = order
        const { localSessionId } = await host.start({
          botWorkflowId,
          idempotencyKey,
          threadId,
          title,
          prompt,
          approvalPolicy,
          checkout: { kind: "directory", path: folder }
        })
        return localSessionId
      }
      case "send": {
        const { localSessionId, text, senderSessionId } = order
        await host.send({
          botWorkflowId,
          idempotencyKey,
          localSessionId,
          text,
          senderSessionId
        })
        return localSessionId
      }
      case "stop":
        await host.stop({ botWorkflowId, localSessionId: order.localSessionId })
        return order.localSessionId
      default:
        return order satisfies never
    }
  }

  /** The user has put a thread away, and with it what it does here. */
  async #endArchived(host: DadiVudHost): Promise<void> {
    const working = host.workingThreads(this.botWorkflowId)
    if (working.size === 0) return
    const { botId, client } = this.#options
    const standing = BotStandingSchema.parse(await client.threads.state.query({ botId }))
    if (standing.kind !== "ready") return
    for (const { id, status } of standing.state.threads) {
      if (status === "archived" && working.has(id)) await host.endWork(this.botWorkflowId, id)
    }
  }
}

const toReport = ([idempotencyKey, result]: readonly [string, Result]): DesktopReport => ({
  idempotencyKey,
  result
})
