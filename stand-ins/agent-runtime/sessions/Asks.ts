/*
 * Holds each question that a turn puts to the user until an answer or an abort settles it.
 * Meanwhile a question stands in two places: as an unfinished history entry, which outlasts the
 * process, and as a promise in a map, which does not. Asking creates both, askOn makes new
 * promises from the entries left in the history, and answer settles them by callback id. After a
 * new question or a settled one, the session's status is worked out again from the map.
 */
import { randomUUID } from "node:crypto"
import type {
  AppServerCallback,
  AppServerCallbackOutput
} from "#shared/desktop/agent-runtime/callbacks.ts"
import type { PendingCallbackEntry } from "#shared/desktop/agent-runtime/catalogue.ts"
import type { HistoryEntryOf } from "#shared/desktop/agent-runtime/entries.ts"
import type { AppServerSession } from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { Ask, AskEnd } from "../tools/TurnHost.ts"
import type { LiveSession } from "./LiveSession.ts"

interface OpenAsk {
  readonly entry: HistoryEntryOf<"callback">
  readonly settle: (end: AskEnd) => void
}

/** The questions of a running turn that wait for the user. */
export class Asks {
  readonly #session: LiveSession
  readonly #open = new Map<string, OpenAsk>()

  constructor(session: LiveSession) {
    this.#session = session
  }

  async ask(turnId: string, { relatedEntryId, detail }: Ask, signal: AbortSignal): Promise<AskEnd> {
    const session = this.#session
    signal.throwIfAborted()
    const entry = session.writer.add<"callback">({
      type: "callback",
      turnId,
      generationStatus: "in_progress",
      callbackId: randomUUID(),
      sessionId: session.record.id,
      ...(relatedEntryId !== undefined && { relatedEntryId }),
      detail: detail as AppServerCallback["detail"],
      state: { status: "open" }
    })
    // The wait runs up to its first await before it returns, so the question is in the map when
    // the status is worked out next. Awaiting it here would show the session as running until the
    // answer came.
    const end = this.#wait(entry, signal)
    this.#update({ isUnseen: true })
    return end
  }

  /** Waits on for the answers to what a turn had asked when an earlier process ended. */
  async askOn(turnId: string, signal: AbortSignal): Promise<void> {
    const left = this.#session.history
      .readOpen()
      .filter((entry) => entry.type === "callback" && entry.turnId === turnId)
    await Promise.all(left.map((entry) => this.#wait(entry as HistoryEntryOf<"callback">, signal)))
  }

  async #wait(entry: HistoryEntryOf<"callback">, signal: AbortSignal): Promise<AskEnd> {
    const session = this.#session
    const { promise, resolve: settle } = Promise.withResolvers<AskEnd>()
    // An abort settles the promise instead of rejecting it, so that the entry can still be closed
    // as cancelled; the check at the end then throws to the caller.
    const stop = (): void => settle({ status: "cancelled" })
    signal.addEventListener("abort", stop, { once: true })
    this.#open.set(entry.callbackId, { entry, settle })
    const end = await promise
    signal.removeEventListener("abort", stop)
    // Has to come before the update below, which counts what the map holds: otherwise the last
    // answer would leave the session blocked.
    this.#open.delete(entry.callbackId)
    // Where the process goes, the question stays as it is, and the next process waits on.
    if (!session.isLeaving) {
      const settled = session.writer.update(entry, { state: end, generationStatus: "completed" })
      session.runtime.store.keepSettledAsk(session.conversation, this.#describe(settled))
      this.#update()
    }
    signal.throwIfAborted()
    return end
  }

  answer(callbackId: string, output: AppServerCallbackOutput): void {
    const ask = this.#open.get(callbackId)
    if (!ask) throw new RequestFailed("callback_closed", "Nobody waits for this answer any more")
    const { kind } = ask.entry.detail
    // A wrong kind throws before anything is settled, so the question stays open for a fitting
    // answer.
    if (kind !== output.type) {
      throw new RequestFailed("invalid_params", `This is no answer to a question of kind "${kind}"`)
    }
    ask.settle({ status: "answered", output })
  }

  list(): readonly PendingCallbackEntry[] {
    return [...this.#open.values()].map(({ entry }) => this.#describe(entry))
  }

  #describe(entry: HistoryEntryOf<"callback">): PendingCallbackEntry {
    const { id, title, cwd, project } = this.#session.record
    return {
      sessionId: id,
      title,
      cwd,
      project,
      callback: { ...callbackOf(entry), updatedAt: entry.updatedAt },
      openedAt: entry.createdAt,
      ...(entry.generationStatus === "completed" && { closedAt: entry.updatedAt })
    }
  }

  /**
   * Puts a whole new status in place, so the active turn id has to be carried over. One user_input
   * decides the reason: with it and a question of another kind open, the reason is user_input;
   * once it is answered, approval; with none left, the status is running without a reason.
   */
  #update(news: Pick<Partial<AppServerSession>, "isUnseen"> = {}): void {
    const activeCallbacks = [...this.#open.values()].map(({ entry }) => callbackOf(entry))
    const { status } = this.#session.record
    const { activeTurnId } = status
    const kinds = activeCallbacks.map(({ detail }) => detail.kind)
    const reason = kinds.includes("user_input") ? "user_input" : "approval"
    const isBlocked = activeCallbacks.length > 0
    this.#session.change(
      {
        status: {
          type: isBlocked ? "blocked" : "running",
          ...(activeTurnId !== undefined && { activeTurnId }),
          ...(isBlocked && { reason })
        },
        ...news
      },
      { activeCallbacks }
    )
  }
}

const callbackOf = ({
  callbackId,
  sessionId,
  relatedEntryId,
  detail,
  state
}: HistoryEntryOf<"callback">): AppServerCallback => ({
  callbackId,
  sessionId,
  relatedEntryId,
  detail,
  state
})
