/*
 * Shows changes to a session's waiting messages before the service reports them. New messages and
 * the steer in progress lie in one immutable state, which a reconcile with the service's
 * projection brings up to date. Each change to an existing item first checks that the item is not
 * being steered, and then calls the service with the session filled in. New messages are also
 * handed to the store of sent messages, which keeps them until the service has answered and shows
 * those that failed.
 */
import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { QueueItem } from "#shared/service/code/messages.ts"
import {
  reconcilePendingEnqueues,
  type PendingEnqueue,
  type QueueProjection
} from "./pendingEnqueues.ts"
import {
  assertQueueItemIsNotBeingSteered,
  reconcilePendingSteer,
  type PendingSteer
} from "./pendingSteer.ts"
import type { SentMessage, SentMessages } from "./SentMessages.ts"
import type { TurnAnswer, TurnCalls, TurnInput } from "./turnCalls.ts"

/** Without the session, which the queue knows. */
type Input<Name extends keyof TurnCalls> = Omit<TurnInput<Name>, "sessionId">

export interface TurnQueueState {
  readonly pendingEnqueues: readonly PendingEnqueue[]
  readonly pendingSteer: PendingSteer | null
}

/** The messages of one session that wait for their turn, ahead of what the service tells of them. */
export class TurnQueue {
  readonly #sessionId: string
  readonly #calls: TurnCalls
  readonly #sentMessages: SentMessages
  readonly #listeners = new Listeners()
  #state: TurnQueueState = { pendingEnqueues: [], pendingSteer: null }
  /**
   * The steer call that has not been answered yet. It lies outside the state because a reconcile
   * can replace the pending steer while the call is still running, and the check before a change
   * looks at both.
   */
  #steerRequest: Pick<PendingSteer, "sessionId" | "item"> | null = null

  constructor(sessionId: string, calls: TurnCalls, sentMessages: SentMessages) {
    this.#sessionId = sessionId
    this.#calls = calls
    this.#sentMessages = sentMessages
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getSnapshot = (): TurnQueueState => this.#state

  reconcile(projection: QueueProjection): void {
    const { pendingEnqueues, pendingSteer } = this.#state
    // The steer is settled first because the pending messages are compared against its new value.
    // Both go into one change, so listeners never see one without the other.
    const steer = reconcilePendingSteer(pendingSteer, { ...projection, sessionId: this.#sessionId })
    this.#set({
      pendingSteer: steer,
      pendingEnqueues: reconcilePendingEnqueues(pendingEnqueues, projection, steer)
    })
  }

  /** A message that is refused shows in the transcript, where it can be sent again. */
  readonly enqueueMessage = async (sent: SentMessage): Promise<TurnAnswer<"enqueueMessage">> => {
    const { request } = sent
    const { content, idempotencyKey: clientMessageId } = request
    // Sending again under the same key replaces the earlier entry and moves it to the end, so a
    // message is never listed twice.
    const others = this.#withoutEnqueues((item) => item.clientMessageId === clientMessageId)
    this.#set({ pendingEnqueues: [...others, { clientMessageId, content }] })
    // Kept before the call starts, so that the message is not lost if the page goes away while the
    // service has yet to answer.
    this.#sentMessages.keep(sent)
    try {
      const answer = await this.#calls.enqueueMessage({ sessionId: this.#sessionId, ...request })
      // Reads the state again, since a reconcile may have run during the call. An entry that has
      // gone meanwhile is not brought back; one that is still there takes on the fields of the
      // answer.
      this.#set({
        pendingEnqueues: this.#state.pendingEnqueues.map((item) =>
          item.clientMessageId === clientMessageId ? Object.assign({}, item, answer) : item
        )
      })
      this.#sentMessages.forget(clientMessageId)
      return answer
    } catch (error) {
      // The entry leaves the queue before the message is marked as failed, so that it does not
      // show in both places.
      this.#set({
        pendingEnqueues: this.#withoutEnqueues((item) => item.clientMessageId === clientMessageId)
      })
      this.#sentMessages.fail(sent, error)
      throw error
    }
  }

  readonly removeQueuedMessage = async (input: Input<"removeQueuedMessage">): Promise<void> => {
    // The entry goes only after the service has agreed. If the call fails, the error reaches the
    // caller and the entry stays.
    await this.#change("removeQueuedMessage", input)
    this.#set({
      pendingEnqueues: this.#withoutEnqueues((item) => item.queueItemId === input.queueItemId)
    })
  }

  /** Lets the messages go on that a stopped turn left waiting. */
  readonly resumeQueue = (): Promise<void> =>
    this.#calls.resumeQueue({ sessionId: this.#sessionId })

  readonly replaceQueuedMessage = (
    input: Input<"replaceQueuedMessage">
  ): Promise<TurnAnswer<"replaceQueuedMessage">> => this.#change("replaceQueuedMessage", input)

  readonly saveQueuedMessageEdit = (
    input: Input<"saveQueuedMessageEdit">
  ): Promise<TurnAnswer<"saveQueuedMessageEdit">> => this.#change("saveQueuedMessageEdit", input)

  readonly cancelQueuedMessageEdit = (input: Input<"cancelQueuedMessageEdit">): Promise<void> =>
    this.#change("cancelQueuedMessageEdit", input)

  /** Lets the running turn read the message at once. */
  readonly steerQueuedMessage = async (
    item: Pick<QueueItem, "queueItemId" | "clientMessageId">,
    expectedTurnId: string
  ): Promise<void> => {
    const sessionId = this.#sessionId
    const { queueItemId } = item
    // Has to come before the request is stored, or a second steer would overwrite the one that the
    // check needs to see.
    this.assertMayChange(queueItemId)
    const steer = { sessionId, item }
    // This very object identifies the call later on, when its end is recorded.
    this.#steerRequest = steer
    this.#set({ pendingSteer: { ...steer, status: "requested" } })
    try {
      await this.#calls.steerQueuedMessage({ sessionId, queueItemId, expectedTurnId })
      this.#endSteer(steer, "accepted")
    } catch (error) {
      // Only a refusal says for sure that the message still waits.
      this.#endSteer(steer, isRetryableError(error) ? "uncertain" : null)
      throw error
    }
  }

  assertMayChange(queueItemId: string): void {
    const { pendingSteer } = this.#state
    assertQueueItemIsNotBeingSteered(queueItemId, this.#sessionId, pendingSteer, this.#steerRequest)
  }

  /**
   * As the method is async, a failed check reaches the caller as a rejection, like a failed call.
   * The function is taken off the calls object before it runs, so it must not depend on its
   * receiver.
   */
  async #change<Name extends keyof TurnCalls>(
    name: Name,
    input: Input<Name> & { readonly queueItemId: string }
  ): Promise<TurnAnswer<Name>> {
    this.assertMayChange(input.queueItemId)
    const call = this.#calls[name] as (input: object) => Promise<TurnAnswer<Name>>
    return call({ ...input, sessionId: this.#sessionId })
  }

  #endSteer(
    steer: Pick<PendingSteer, "sessionId" | "item">,
    status: PendingSteer["status"] | null
  ): void {
    // Compared by reference, so the end of an older call does not clear a newer request.
    if (this.#steerRequest === steer) this.#steerRequest = null
    // The service may have told how it went before it answered.
    if (this.#state.pendingSteer?.item !== steer.item) return
    // A null status removes the pending steer altogether; the others keep it visible with its
    // outcome.
    this.#set({ pendingSteer: status && { ...steer, status } })
  }

  #withoutEnqueues(test: (item: PendingEnqueue) => boolean): readonly PendingEnqueue[] {
    return this.#state.pendingEnqueues.filter((item) => !test(item))
  }

  #set(change: Partial<TurnQueueState>): void {
    const next = { ...this.#state, ...change }
    const { pendingEnqueues, pendingSteer } = this.#state
    // Compares references, not contents. Filtering makes a new array even when nothing matched, so
    // such a change still tells the listeners.
    if (next.pendingEnqueues === pendingEnqueues && next.pendingSteer === pendingSteer) return
    this.#state = next
    this.#listeners.tell()
  }
}
