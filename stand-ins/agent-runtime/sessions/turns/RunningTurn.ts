import { existsSync } from "node:fs"
import { setTimeout as wait } from "node:timers/promises"
import type { AppServerTurn } from "#shared/desktop/agent-runtime/sessions.ts"
import { chooseScript } from "../../scripts/index.ts"
import { TurnFailed, type Retrying, type TurnHost, type UserInput } from "../../tools/TurnHost.ts"
import { endEntry } from "../endEntry.ts"
import { countWork } from "../goals.ts"
import type { NewEntry } from "../HistoryWriter.ts"
import type { LiveSession } from "../LiveSession.ts"
import { readUserInput } from "../userInput.ts"
import { createTurnHost } from "./createTurnHost.ts"
import { LeftEntries, readLeftEntries } from "./LeftEntries.ts"

export type TurnWork = (host: TurnHost) => Promise<unknown>

export interface TurnEnd {
  readonly status: "completed" | "failed" | "interrupted"
  /** Why it failed or was stopped. */
  readonly message: string
}

/** How long a script gets to put away its work once it was stopped. */
const STOP_TIMEOUT_MS = 5000

/** One turn at work, from its first message until the session may take another. */
export class RunningTurn {
  readonly session: LiveSession
  readonly prompt: UserInput
  /** The runtime ended in the middle of it, and it runs from its beginning. */
  readonly isBegunAgain: boolean
  /** What is there of it already when it is begun again. */
  left = new LeftEntries([])
  retrying: Retrying | undefined
  /** All that it has written and read, in characters. */
  length = 0
  /** The last that the agent has said. */
  lastText = ""
  #turn: AppServerTurn
  readonly #work: TurnWork
  readonly #stopping = new AbortController()
  readonly #ended = Promise.withResolvers<TurnEnd>()
  #isOver = false
  #counted = { tokens: 0, seconds: 0 }

  constructor(
    session: LiveSession,
    turn: AppServerTurn,
    /** The message that has begun it, then those that steer it. */
    inputs: readonly string[],
    options: { readonly isBegunAgain?: boolean; readonly work?: TurnWork | undefined } = {}
  ) {
    this.session = session
    this.isBegunAgain = options.isBegunAgain ?? false
    this.#turn = turn
    this.prompt = this.#read(inputs[0] ?? turn.inputEntryId)
    this.#work = options.work ?? ((host) => chooseScript(this.prompt.text).run(host))
  }

  get id(): string {
    return this.#turn.id
  }

  get queueItemId(): string | undefined {
    return this.#turn.queueItemId
  }

  /** About four characters make one. */
  get tokens(): number {
    return Math.ceil(this.length / 4)
  }

  get hasUncountedTime(): boolean {
    return this.#seconds > this.#counted.seconds
  }

  /** What it has worked since the last call. */
  takeUncounted(): { readonly tokens: number; readonly seconds: number } {
    const { tokens, seconds } = this.#counted
    this.#counted = { tokens: this.tokens, seconds: this.#seconds }
    return { tokens: this.tokens - tokens, seconds: this.#seconds - seconds }
  }

  get #seconds(): number {
    return Math.floor((Date.now() - this.#turn.startedAt) / 1000)
  }

  get signal(): AbortSignal {
    return this.#stopping.signal
  }

  get ended(): Promise<TurnEnd> {
    return this.#ended.promise
  }

  async run(): Promise<void> {
    const failure = await Promise.race([
      this.#begin().then(
        () => undefined,
        (error: unknown) => error ?? new Error("The turn has failed")
      ),
      this.#giveUp()
    ])
    this.#isOver = true
    const { session, signal } = this
    const end = describeEnd(signal.aborted ? signal.reason : failure, signal.aborted)
    const unread = end.status === "completed" ? this.#unread() : []
    // Where the process goes, the turn stays as it is, and runs again.
    if (!session.isLeaving) this.#finish(end, failure)
    session.turn = undefined
    this.#ended.resolve(end)
    if (session.isLeaving) return
    if (unread.length > 0) session.beginTurnAgain(unread)
    else session.goOn()
  }

  /** Resolves once the turn has ended. */
  async interrupt(reason = "The turn was stopped"): Promise<void> {
    this.#stopping.abort(new TurnFailed("interrupted", reason))
    await this.#ended.promise
  }

  /** Throws once the turn is over: what a script does later counts no more. */
  assertRunning(): void {
    if (!this.#isOver) return
    throw this.signal.reason ?? new TurnFailed("interrupted", "The turn has ended")
  }

  /** Gives the agent a message in the middle of its work. */
  steer(message: NewEntry<"message">): void {
    const { writer, details } = this.session
    const { id } = writer.add<"message">({
      ...message,
      source: "turn_steer",
      turnId: this.id,
      createdAt: writer.later()
    })
    this.session.change({}, { inputs: [...details.inputs, id] })
  }

  /** The messages that came in since it began, or since the last call. */
  takeSteers(): readonly UserInput[] {
    const unread = this.#unread()
    const last = unread.at(-1)
    if (last !== undefined) this.#update({ inputEntryId: last })
    return unread.map((id) => this.#read(id))
  }

  async #begin(): Promise<void> {
    const { session, signal } = this
    signal.throwIfAborted()
    if (this.isBegunAgain) {
      await session.asks.askOn(this.id, signal)
      this.left = readLeftEntries(session.history, this.#turn)
    }
    const { cwd } = session.record
    if (cwd !== undefined && !existsSync(cwd)) {
      throw new TurnFailed("folder_missing", `The folder ${cwd} is gone`)
    }
    await session.runtime.credentials.require(session.followers(), signal)
    await this.#work(createTurnHost(this))
  }

  /** A script that doesn't hear of its end holds up nobody for long. */
  async #giveUp(): Promise<undefined> {
    await new Promise((stopped) => this.signal.addEventListener("abort", stopped, { once: true }))
    await wait(STOP_TIMEOUT_MS, undefined, { ref: false })
  }

  #finish({ status, message }: TurnEnd, failure: unknown): void {
    const { session } = this
    const code = failure instanceof TurnFailed ? failure.code : "internal_error"
    session.runtime.database.atOnce(() => {
      for (const entry of session.writer.openEntries()) {
        if (entry.turnId === this.id) session.writer.put(endEntry(entry))
      }
      this.#update({ status, ...(status === "failed" && { error: { code, message } }) })
      const { goal } = session.record
      const { items } = session.details.turnQueue
      session.change(
        {
          status: session.idleStatus(status === "failed" ? message : undefined),
          bumpedAt: session.writer.now(),
          isUnseen: true,
          awaitingAnswer: status === "completed" && this.lastText.trimEnd().endsWith("?"),
          ...(goal?.status === "active" && {
            goal: {
              ...countWork(goal, this),
              status: status === "completed" ? ("active" as const) : ("paused" as const)
            }
          })
        },
        {
          usedTokens: session.details.usedTokens + this.tokens,
          // Whoever has stopped the agent doesn't want the next message to start it again.
          ...(status !== "completed" && items.length > 0 && { turnQueue: { items, paused: true } })
        }
      )
    })
  }

  #unread(): readonly string[] {
    const { inputs } = this.session.details
    return inputs.slice(inputs.indexOf(this.#turn.inputEntryId) + 1)
  }

  #update(changes: Partial<AppServerTurn>): void {
    this.#turn = { ...this.#turn, ...changes }
    this.session.writer.putTurn(this.#turn)
  }

  /** A goal goes on without a message: its turn begins with a notice. */
  #read(entryId: string): UserInput {
    const entry = this.session.history.readEntry(entryId)
    if (entry?.type === "message") {
      const input = readUserInput(entry)
      this.length += input.text.length
      return input
    }
    return { entryId, text: this.session.record.goal?.objective ?? "", files: [] }
  }
}

function describeEnd(failure: unknown, isStopped: boolean): TurnEnd {
  const message = failure instanceof Error ? failure.message : ""
  return {
    status: isStopped ? "interrupted" : failure === undefined ? "completed" : "failed",
    message
  }
}
