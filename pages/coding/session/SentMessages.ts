import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { keepForAccount } from "../../service/account-change/index.ts"
import { createOptimisticUserMessage } from "../session-records/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import { reconcileAwaitingResponses, type AwaitingResponseEntry } from "./awaitingResponse.ts"
import {
  findKeptMessages,
  forgetMessage,
  keepMessage,
  type MessageRequest,
  type MessageStore
} from "./keptMessages.ts"
import { findUserMessage, type QueueProjection } from "./pendingEnqueues.ts"

export interface SentMessage {
  readonly request: MessageRequest
  /** As it is shown until the service tells of it. */
  readonly message: SessionMessage
  /** It may still wait in the service's queue, which it has to leave. */
  readonly queueItemId?: string | undefined
}

interface SentMessagesState {
  readonly messages: readonly SentMessage[]
  readonly awaiting: readonly AwaitingResponseEntry[]
}

/** Rejects when the service did not take the message. */
export type Deliver = (request: MessageRequest, queueItemId?: string) => Promise<unknown>

/**
 * What was sent in one session and the service has not shown yet. It outlives its page, and lies on the
 * disk until the service has it: whatever was typed is there, and is there once.
 */
export class SentMessages {
  readonly #sessionId: string
  readonly #listeners = new Listeners()
  readonly #onTheirWay = new Map<string, Promise<void>>()
  #state: SentMessagesState = { messages: [], awaiting: [] }
  #store: MessageStore | null = null

  constructor(sessionId: string) {
    this.#sessionId = sessionId
  }

  readonly subscribe = this.#listeners.subscribe

  readonly getSnapshot = (): SentMessagesState => this.#state

  /** What an earlier page did not get through goes again, under the same key. */
  async open(store: MessageStore, deliver: Deliver): Promise<void> {
    if (this.#store === store) return
    this.#store = store
    const kept = await findKeptMessages(store, this.#sessionId)
    for (const { request, queueItemId, isRefused, createdAt } of kept) {
      const { idempotencyKey, content, messageContext } = request
      if (this.#find(idempotencyKey)) continue
      const message = createOptimisticUserMessage(
        idempotencyKey,
        this.#sessionId,
        content,
        this.#state.messages.map((sent) => sent.message),
        { messageContext, createdAt: createdAt === undefined ? undefined : Date.parse(createdAt) }
      )
      const sent = { request, message, queueItemId }
      if (isRefused) this.#put({ ...sent, message: { ...message, deliveryStatus: "error" } })
      // It shows by itself that it has failed.
      else this.send(sent, deliver).catch(() => {})
    }
  }

  /** A message that is on its way does not go a second time. */
  send(sent: SentMessage, deliver: Deliver): Promise<void> {
    const key = sent.request.idempotencyKey
    const known = this.#onTheirWay.get(key)
    if (known) return known
    const { error: _, ...message } = sent.message
    const { queueItemId = this.#find(key)?.queueItemId } = sent
    const pending = {
      ...sent,
      queueItemId,
      message: { ...message, deliveryStatus: "pending" } as const
    }
    this.#put(pending)
    this.#set({ awaiting: [...this.#awaitingOthersThan(key), { key, echoedAtMs: null }] })
    const sending = this.#deliver(pending, deliver)
    this.#onTheirWay.set(key, sending)
    return sending
  }

  /** Keeps a message that has no place in the transcript yet. */
  keep({ request, queueItemId, message }: SentMessage, isRefused = false): void {
    const { createdAt } = message
    const kept = { request, queueItemId, isRefused, createdAt }
    if (this.#store) keepMessage(this.#store, this.#sessionId, kept)
  }

  /** Settles when what is kept is on the disk. */
  whenKept = async (): Promise<void> => this.#store?.settled()

  /** Shows a message that the service did not take, for its author to try again. */
  fail(sent: SentMessage, error: unknown): void {
    this.#put({ ...sent, message: { ...sent.message, deliveryStatus: "error", error } })
    this.#set({ awaiting: this.#awaitingOthersThan(keyOf(sent)) })
    this.keep(sent, true)
  }

  /** The service has it, or nobody wants it any more. */
  forget(key: string): void {
    this.#set({ messages: this.#state.messages.filter((sent) => keyOf(sent) !== key) })
    if (this.#store) forgetMessage(this.#store, this.#sessionId, key)
  }

  /** The user has stopped the agent: what it has not read by now gets no answer. */
  stopAwaiting(): void {
    if (this.#state.awaiting.length > 0) this.#set({ awaiting: [] })
  }

  /** Compares with what the service tells of the session. */
  reconcile(
    projection: Pick<QueueProjection, "messages" | "authoritativeQueueItems" | "status">,
    now = Date.now()
  ): void {
    for (const sent of this.#state.messages) {
      const key = keyOf(sent)
      const hasArrived =
        findUserMessage(projection.messages, key) !== undefined ||
        projection.authoritativeQueueItems.some(({ clientMessageId }) => clientMessageId === key)
      if (hasArrived) this.forget(key)
    }
    this.#set({ awaiting: reconcileAwaitingResponses(this.#state.awaiting, projection, now) })
  }

  async #deliver(sent: SentMessage, deliver: Deliver): Promise<void> {
    const key = keyOf(sent)
    this.keep(sent)
    try {
      await deliver(sent.request, sent.queueItemId)
      const shown = this.#find(key)
      if (shown) this.#put({ ...shown, message: { ...shown.message, deliveryStatus: "sent" } })
      if (this.#store) forgetMessage(this.#store, this.#sessionId, key)
    } catch (error) {
      // Only the answer was lost when the session shows the message.
      if (!this.#find(key)) return
      this.fail(sent, error)
      throw error
    } finally {
      this.#onTheirWay.delete(key)
    }
  }

  #find(key: string): SentMessage | undefined {
    return this.#state.messages.find((sent) => keyOf(sent) === key)
  }

  #awaitingOthersThan(key: string): readonly AwaitingResponseEntry[] {
    return this.#state.awaiting.filter((entry) => entry.key !== key)
  }

  #put(sent: SentMessage): void {
    const { messages } = this.#state
    const place = messages.findIndex((other) => keyOf(other) === keyOf(sent))
    this.#set({ messages: place === -1 ? [...messages, sent] : messages.with(place, sent) })
  }

  #set(change: Partial<SentMessagesState>): void {
    const next = { ...this.#state, ...change }
    const { messages, awaiting } = this.#state
    const isEmpty = next.messages.length === 0 && messages.length === 0
    if ((isEmpty || next.messages === messages) && next.awaiting === awaiting) return
    this.#state = next
    this.#listeners.tell()
  }
}

const keyOf = ({ request }: SentMessage): string => request.idempotencyKey

const sessions = new Map<string, SentMessages>()

keepForAccount({ reset: () => sessions.clear() })

export function getSentMessages(sessionId: string): SentMessages {
  const known = sessions.get(sessionId)
  if (known) return known
  const sent = new SentMessages(sessionId)
  sessions.set(sessionId, sent)
  return sent
}
