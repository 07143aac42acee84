import type { z } from "zod"
import type { AppServerMethod, ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  TurnEnqueueResponseSchema,
  TurnQueueEditSaveResponseSchema,
  TurnQueueReplaceResponseSchema,
  TurnQueueSteerResponseSchema,
  TurnRetryResponseSchema,
  TurnStartResponseSchema,
  TurnSteerResponseSchema,
  queueMethods
} from "#shared/desktop/agent-runtime/turns.ts"
import { waitAtMost } from "../../../base/waits/index.ts"
import { AppServerResponseError } from "../connection/failures.ts"
import { activeTurnIdOf } from "../history/pinnedEntries.ts"
import { queuedMessageContext } from "../input/queueItemFromAppServer.ts"
import type { TurnInput } from "../input/turnInputToAppServer.ts"
import { turnQueueEntriesToAppServer } from "../input/turnQueueEntriesToAppServer.ts"
import type { AppServerPublicState } from "../replica/ReplicaState.ts"
import { logger, ReplicatedSession } from "./ReplicatedSession.ts"

/** The page has asked for something that can't be done as things stand. */
export class AppServerCodeInputError extends Error {
  constructor(message: string) {
    super(message)
    this.name = "AppServerCodeInputError"
  }
}

/** The message can wait in the queue. */
export class TurnRunningError extends AppServerCodeInputError {
  constructor() {
    super("Cannot start a second local turn; queue the message instead")
    this.name = "TurnRunningError"
  }
}

interface SentMessage {
  /** The page's id of the message. */
  readonly clientMessageId: string
  readonly idempotencyKey: string
}

/** So long a stop waits for what is on its way, so that it stops that, too. */
const STOP_WAIT_MS = 2000

/**
 * What people put into a session. A message goes out once, however often it is sent; what came of a
 * request shows in the state; and after a refusal the state is read again, as it may be old.
 */
export class SessionTurns extends ReplicatedSession {
  /** By the message's id, or the key of a retry. */
  readonly #inFlight = new Map<string, Promise<void>>()
  readonly #endingEdits = new Set<Promise<void>>()
  readonly #savedEdits = new Set<string>()

  async sendMessage(turnInput: TurnInput, clientMessageId: string): Promise<void> {
    if (this.#holdsMessage(clientMessageId)) return
    await this.once(clientMessageId, () => this.#startTurn(turnInput, clientMessageId))
  }

  retryTurn(turnId: string, idempotencyKey: string): Promise<void> {
    return this.once(idempotencyKey, async () => {
      await this.afterPluginReload()
      const { turn } = await this.askForTurn(
        "turn/retry",
        { sessionId: this.appServerSessionId, expectedTurnId: turnId, idempotencyKey },
        TurnRetryResponseSchema
      )
      await this.followStream(holdsTurn(turn.id))
    })
  }

  async steerMessage(
    turnInput: TurnInput,
    clientMessageId: string,
    expectedTurnId: string
  ): Promise<void> {
    if (this.#holdsMessage(clientMessageId)) return
    await this.once(clientMessageId, async () => {
      const params = { ...this.messageParams(turnInput, clientMessageId), expectedTurnId }
      await this.askForTurn("turn/steer", params, TurnSteerResponseSchema)
      await this.followStream(({ history }) =>
        history.entries.some(({ id }) => id === clientMessageId)
      )
    })
  }

  /** Repeating it does no harm: the key decides. */
  async enqueueMessage(
    turnInput: TurnInput,
    { clientMessageId, idempotencyKey }: SentMessage,
    {
      sender,
      delivery
    }: {
      readonly sender?: { readonly sessionId: string; readonly title?: string | null | undefined }
      readonly delivery?: string
    } = {}
  ): Promise<z.infer<typeof TurnEnqueueResponseSchema>> {
    await this.afterPluginReload()
    return this.connection.requestParsed(
      "session/turn/enqueue",
      {
        sessionId: this.appServerSessionId,
        idempotencyKey,
        entries: turnQueueEntriesToAppServer(turnInput, clientMessageId),
        ...(sender && {
          sender: {
            sessionId: sender.sessionId,
            ...(sender.title != null && { title: sender.title })
          }
        }),
        ...(delivery !== undefined && { delivery })
      },
      TurnEnqueueResponseSchema
    )
  }

  async replaceQueuedMessage(
    turnInput: TurnInput,
    { queueItemId, idempotencyKey, clientMessageId }: SentMessage & { readonly queueItemId: string }
  ): Promise<z.infer<typeof TurnQueueReplaceResponseSchema>> {
    const entries = this.#rewrittenEntries(turnInput, queueItemId, clientMessageId)
    const answer = await this.connection.requestParsed(
      "session/turn/queue/replace",
      { sessionId: this.appServerSessionId, queueItemId, idempotencyKey, entries },
      TurnQueueReplaceResponseSchema
    )
    if (answer.queueItemId !== queueItemId) {
      throw new Error("Queued turn replacement changed its identity")
    }
    return answer
  }

  async removeQueuedMessage(queueItemId: string): Promise<void> {
    const params = { sessionId: this.appServerSessionId, queueItemId }
    await this.connection.request("session/turn/queue/remove", params)
  }

  async resumeQueue(): Promise<void> {
    const params = { sessionId: this.appServerSessionId }
    await this.connection.request("session/turn/queue/resume", params)
  }

  /** Holds a message for an edit, until that is saved, dropped, or nobody works on it any more: `end`. */
  async startQueuedMessageEdit(queueItemId: string, editId: string) {
    const method = "session/turn/queue/edit/start"
    const { item } = await this.connection.requestParsed(
      method,
      { sessionId: this.appServerSessionId, queueItemId, editId },
      queueMethods[method].result
    )
    return { item, end: () => this.#endEdit(queueItemId, editId) }
  }

  async saveQueuedMessageEdit(
    turnInput: TurnInput,
    {
      queueItemId,
      editId,
      idempotencyKey,
      clientMessageId
    }: SentMessage & { readonly queueItemId: string; readonly editId: string }
  ): Promise<z.infer<typeof TurnQueueEditSaveResponseSchema>> {
    await this.#settleEndingEdits()
    const entries = this.#rewrittenEntries(turnInput, queueItemId, clientMessageId)
    const answer = await this.connection.requestParsed(
      "session/turn/queue/edit/save",
      { sessionId: this.appServerSessionId, queueItemId, editId, idempotencyKey, entries },
      TurnQueueEditSaveResponseSchema
    )
    this.#savedEdits.add(editId)
    if (answer.queueItemId !== queueItemId) {
      throw new Error("Queued turn edit changed its queue item identity")
    }
    return answer
  }

  async cancelQueuedMessageEdit(queueItemId: string, editId: string): Promise<void> {
    await this.#settleEndingEdits()
    await this.#cancelEdit(queueItemId, editId)
  }

  async steerQueuedMessage(
    queueItemId: string,
    expectedTurnId: string
  ): Promise<z.infer<typeof TurnQueueSteerResponseSchema>> {
    const answer = await this.askForTurn(
      "session/turn/queue/steer",
      { sessionId: this.appServerSessionId, queueItemId, expectedTurnId },
      TurnQueueSteerResponseSchema
    )
    await this.resync()
    if (answer.queueItemId !== queueItemId) {
      throw new Error("Queued turn steering changed its queue item identity")
    }
    if (answer.turnId !== expectedTurnId) {
      throw new Error("Queued turn steering changed its active turn identity")
    }
    return answer
  }

  /** Stops the running turn, also one that is just being started. */
  async interrupt(): Promise<void> {
    await waitAtMost(STOP_WAIT_MS, Promise.allSettled(this.pendingOperations()))
    const expectedTurnId = activeTurnIdOf(this.state)
    if (expectedTurnId === undefined) return
    try {
      const params = { sessionId: this.appServerSessionId, expectedTurnId }
      await this.connection.request("turn/interrupt", params)
    } catch (error) {
      if (!(error instanceof AppServerResponseError)) throw error
      await this.resync()
      if (this.hasActiveTurn()) throw error
    }
    // Or the next message would be refused because of this turn.
    await this.followStream((state) => activeTurnIdOf(state) !== expectedTurnId)
  }

  /** The same with all that its subagents do. They read the reason. */
  async interruptRunningWork(reason: string): Promise<void> {
    await this.interrupt()
    if (!this.hasWorkingSubagent()) return
    try {
      const params = { sessionId: this.appServerSessionId, reason }
      await this.connection.request("session/subagents/interrupt", params)
    } catch (error) {
      // An older runtime can't.
      const isUnknown =
        error instanceof AppServerResponseError &&
        (error.code === "method_not_found" || error.code === "invalid_params")
      if (!isUnknown) throw error
    }
  }

  async afterPluginReload(): Promise<void> {
    await this.options.reloadPlugins?.()
  }

  pendingOperations(): readonly Promise<void>[] {
    return [...this.#inFlight.values()]
  }

  hasActiveTurn(): boolean {
    return activeTurnIdOf(this.state) !== undefined
  }

  /** Whether something would be lost or left undone without the runtime. */
  requiresRuntime(): boolean {
    const { backgroundProcesses, turnQueue, activeCallbacks } = this.state
    return (
      this.hasActiveTurn() ||
      this.hasWorkingSubagent() ||
      this.#inFlight.size > 0 ||
      activeCallbacks.length > 0 ||
      backgroundProcesses.some(({ status }) => status === "running") ||
      (turnQueue?.paused === false && turnQueue.items.length > 0)
    )
  }

  protected hasWorkingSubagent(): boolean {
    return this.state.childSessions.some(
      ({ status: { type } }) => type === "running" || type === "blocked"
    )
  }

  /** Whoever asks for the same thing meanwhile shares what comes of it. */
  protected async once(key: string, work: () => Promise<void>): Promise<void> {
    const known = this.#inFlight.get(key)
    if (known) return known
    const outcome = work().finally(() => this.#inFlight.delete(key))
    this.#inFlight.set(key, outcome)
    return outcome
  }

  protected messageParams(
    { input, userDisplayContent, messageContext }: TurnInput,
    clientMessageId: string
  ) {
    return {
      sessionId: this.appServerSessionId,
      // The page's id, so that a message sent twice starts one turn.
      idempotencyKey: clientMessageId,
      clientUserMessageId: clientMessageId,
      message: [...input],
      ...(userDisplayContent && { userDisplayContent }),
      ...(messageContext && { messageContext })
    }
  }

  /** Also one that waits: a page that was cut off before it heard of that sends it again. */
  #holdsMessage(id: string): boolean {
    const { history, turnQueue } = this.state
    return (
      history.entries.some((entry) => entry.type === "message" && entry.id === id) ||
      (turnQueue?.items ?? []).some(({ entries }) => entries.some(({ entryId }) => entryId === id))
    )
  }

  async #startTurn(turnInput: TurnInput, clientMessageId: string): Promise<void> {
    await this.afterPluginReload()
    if (this.state.turns.at(-1)?.status === "in_progress" && this.hasActiveTurn()) {
      throw new TurnRunningError()
    }
    const { turn } = await this.askForTurn(
      "turn/start",
      this.messageParams(turnInput, clientMessageId),
      TurnStartResponseSchema
    )
    await this.followStream(holdsTurn(turn.id))
  }

  /** After a refusal the state is read again before anybody hears of it: what is known may be old. */
  protected async askForTurn<Method extends AppServerMethod, Schema extends z.ZodType>(
    method: Method,
    params: ParamsOf<Method>,
    schema: Schema
  ): Promise<z.infer<Schema>> {
    try {
      return await this.connection.requestParsed(method, params, schema)
    } catch (error) {
      // The refusal is what the person has to hear of.
      if (error instanceof AppServerResponseError) await this.resync().catch(logFailedRead)
      throw error
    }
  }

  /** Who rewrites a message changes its words. What apps tell the agent along with it stays. */
  #rewrittenEntries(turnInput: TurnInput, queueItemId: string, clientMessageId: string) {
    const item = this.state.turnQueue?.items.find(({ id }) => id === queueItemId)
    const messageContext = turnInput.messageContext ?? (item && queuedMessageContext(item))
    const input = { ...turnInput, ...(messageContext && { messageContext }) }
    return turnQueueEntriesToAppServer(input, clientMessageId)
  }

  #endEdit(queueItemId: string, editId: string): void {
    if (this.#savedEdits.delete(editId)) return
    // One that was saved or dropped meanwhile is refused, which is as good.
    const ending = this.#cancelEdit(queueItemId, editId)
      .catch(() => {})
      .finally(() => this.#endingEdits.delete(ending))
    this.#endingEdits.add(ending)
  }

  async #cancelEdit(queueItemId: string, editId: string): Promise<void> {
    const params = { sessionId: this.appServerSessionId, queueItemId, editId }
    await this.connection.request("session/turn/queue/edit/cancel", params)
  }

  async #settleEndingEdits(): Promise<void> {
    while (this.#endingEdits.size > 0) await Promise.all(this.#endingEdits)
  }
}

const holdsTurn =
  (turnId: string) =>
  ({ turns }: Pick<AppServerPublicState, "turns">): boolean =>
    turns.some(({ id }) => id === turnId)

const logFailedRead = (error: unknown): void =>
  logger.warn("A session could not be read again after a refusal", { error })
