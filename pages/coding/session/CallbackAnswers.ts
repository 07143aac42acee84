/*
 * Holds the answers given on the page as a store that can be subscribed to, and sends each one. An
 * answer shows at once, before the send has finished. A failed send takes it away again; after a
 * successful one it stays until reconcile finds that the messages no longer call for it.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { SessionMessage } from "../session-records/index.ts"
import { keepUnacknowledged, type AnsweredCallback } from "./answeredCallbacks.ts"

type Send = (answer: {
  readonly callbackId: string
  readonly result: CallbackAnswer
}) => Promise<void>

/** What the user has answered to questions of the agent, until the service shows it. */
export class CallbackAnswers {
  readonly #send: Send
  readonly #listeners = new Listeners()
  readonly #onTheirWay = new Map<string, Promise<void>>()
  #responses: readonly AnsweredCallback[] = []

  constructor(send: Send) {
    this.#send = send
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getSnapshot = (): readonly AnsweredCallback[] => this.#responses

  /** The first answer counts: a second press while it is on its way sends nothing. */
  readonly respond = (callbackId: string, result: CallbackAnswer): Promise<void> => {
    const known = this.#onTheirWay.get(callbackId)
    if (known) return known
    const response = { callbackId, result, awaitingAcknowledgementSince: Date.now() }
    // Replaces an earlier answer to the same question, so the list has at most one for each
    // callback id.
    this.#set([...this.#othersThan(callbackId), response])
    const sending = this.#deliver(callbackId, result)
    this.#onTheirWay.set(callbackId, sending)
    return sending
  }

  reconcile(messages: readonly SessionMessage[]): void {
    this.#set(keepUnacknowledged(this.#responses, messages))
  }

  async #deliver(callbackId: string, result: CallbackAnswer): Promise<void> {
    try {
      await this.#send({ callbackId, result })
    } catch (error) {
      // The question waits again.
      this.#set(this.#othersThan(callbackId))
      // Passed on so that the promise from respond rejects, also for a second press that was given
      // the same one.
      throw error
    } finally {
      this.#onTheirWay.delete(callbackId)
    }
  }

  #othersThan(callbackId: string): readonly AnsweredCallback[] {
    return this.#responses.filter((response) => response.callbackId !== callbackId)
  }

  #set(responses: readonly AnsweredCallback[]): void {
    // The same array means no change. Snapshots are compared by identity, so telling listeners
    // then would be pointless.
    if (responses === this.#responses) return
    this.#responses = responses
    this.#listeners.tell()
  }
}
