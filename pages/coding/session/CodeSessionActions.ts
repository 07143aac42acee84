import { isRetryableError } from "#shared/helpers/retry/index.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { extractProcedureErrorDetails } from "../../service/query/index.ts"
import {
  createOptimisticUserMessage,
  toUserContentInput,
  type OptimisticMessageMetadata
} from "../session-records/index.ts"
import type { EnteredContent, SessionMessage } from "../session-records/index.ts"
import { CallbackAnswers } from "./CallbackAnswers.ts"
import type { MessageRequest, MessageStore } from "./keptMessages.ts"
import type { QueueProjection } from "./pendingEnqueues.ts"
import type { SentMessage, SentMessages } from "./SentMessages.ts"
import type { TurnCalls } from "./turnCalls.ts"
import { TurnQueue } from "./TurnQueue.ts"

export interface MessageToSend extends Omit<OptimisticMessageMetadata, "content"> {
  /** As its author has entered it. */
  readonly content: readonly EnteredContent[]
  /** The same for each try, and for the message's attachments. */
  readonly idempotencyKey?: string | undefined
}

export interface CodeSessionActionsOptions {
  readonly sessionId: string
  readonly calls: TurnCalls
  readonly sentMessages: SentMessages
  readonly getMessages: () => readonly SessionMessage[]
  /** Keeps a queued message from its turn until the signal comes, and gives it. */
  readonly holdQueuedMessage: (
    input: { readonly sessionId: string; readonly queueItemId: string; readonly editId: string },
    signal: AbortSignal
  ) => Promise<QueueItem>
  /** The agent is about to work. Gives what undoes that when it was refused. */
  readonly onWork: () => () => void
  /** The agent has got an answer that it waited for. */
  readonly onAnswered: () => void
}

/** What can be said and done in one open session. Whatever fails rejects, for the caller to say so. */
export class CodeSessionActions {
  readonly queue: TurnQueue
  readonly answers: CallbackAnswers
  readonly sentMessages: SentMessages
  readonly #options: CodeSessionActionsOptions

  constructor(options: CodeSessionActionsOptions) {
    const { sessionId, calls, sentMessages, onAnswered } = options
    this.#options = options
    this.sentMessages = sentMessages
    this.queue = new TurnQueue(sessionId, calls, sentMessages)
    this.answers = new CallbackAnswers(async (answer) => {
      await calls.respondToCallback({ sessionId, ...answer })
      onAnswered()
    })
  }

  /** What an earlier page could not send goes now. */
  open(store: MessageStore): void {
    void this.sentMessages.open(store, this.#deliver)
  }

  /** Follows what the service tells of the session. */
  reconcile(projection: QueueProjection): void {
    this.sentMessages.reconcile(projection)
    this.queue.reconcile(projection)
    this.answers.reconcile(projection.messages)
  }

  /**
   * From here on the session keeps the message, whatever happens: the composer may let go of it. One that
   * does not arrive stays in the transcript, and goes again with the same key.
   */
  readonly sendMessage = (message: MessageToSend): Promise<void> =>
    this.#send(message, this.#deliver)

  /**
   * Begins a turn with a message of a stopped queue, which lets its first one out first. So this one leaves it,
   * and is sent then: never twice. Until the session has it, it lies on the disk. Rejects when it still waits.
   */
  readonly sendQueuedMessage = async ({ queueItemId, content }: QueueItem): Promise<void> => {
    this.queue.assertMayChange(queueItemId)
    // Under its own key the session would take it for the one that it has in its queue.
    const sent = this.#toSent({ content, idempotencyKey: queueItemId })
    this.sentMessages.keep({ ...sent, queueItemId })
    await this.sentMessages.whenKept()
    try {
      await this.queue.removeQueuedMessage({ queueItemId })
    } catch (error) {
      if (!isRetryableError(error)) {
        this.sentMessages.forget(queueItemId)
        throw error
      }
      // Only the answer may be lost: whoever sends it again takes it out first.
      this.sentMessages.fail({ ...sent, queueItemId }, error)
      return
    }
    // One that does not arrive stays in the transcript, where it can be sent again.
    this.sentMessages.send(sent, this.#deliver).catch(() => {})
  }

  /** Says something to the turn that runs. When that one is over, the message begins the next. */
  readonly steerMessage = (message: MessageToSend, expectedTurnId: string): Promise<void> =>
    this.#send(message, async (request) => {
      const { calls, sessionId } = this.#options
      try {
        await calls.steerMessage({ sessionId, ...request, expectedTurnId })
      } catch (error) {
        if (extractProcedureErrorDetails(error)?.code !== "CONFLICT") throw error
        await this.#deliver(request)
      }
    })

  /** Says something after the turn that runs. */
  readonly enqueueMessage = async (message: MessageToSend): Promise<void> => {
    await this.queue.enqueueMessage(this.#toSent(message))
  }

  get removeQueuedMessage(): TurnQueue["removeQueuedMessage"] {
    return this.queue.removeQueuedMessage
  }

  get resumeQueue(): TurnQueue["resumeQueue"] {
    return this.queue.resumeQueue
  }

  get replaceQueuedMessage(): TurnQueue["replaceQueuedMessage"] {
    return this.queue.replaceQueuedMessage
  }

  get steerQueuedMessage(): TurnQueue["steerQueuedMessage"] {
    return this.queue.steerQueuedMessage
  }

  get saveQueuedMessageEdit(): TurnQueue["saveQueuedMessageEdit"] {
    return this.queue.saveQueuedMessageEdit
  }

  get cancelQueuedMessageEdit(): TurnQueue["cancelQueuedMessageEdit"] {
    return this.queue.cancelQueuedMessageEdit
  }

  /** For a message that did not arrive and that nobody wants any more. */
  readonly discardMessage = (idempotencyKey: string): void =>
    this.sentMessages.forget(idempotencyKey)

  readonly interrupt = (): Promise<void> => {
    const { calls, sessionId } = this.#options
    this.sentMessages.stopAwaiting()
    return calls.interrupt({ sessionId, idempotencyKey: crypto.randomUUID() })
  }

  readonly respondToCallback = (callbackId: string, result: CallbackAnswer): Promise<void> =>
    this.answers.respond(callbackId, result)

  /** Gives a queued message to be changed. It waits until the signal comes. */
  readonly startQueuedMessageEdit = async (
    queueItemId: string,
    editId: string,
    signal: AbortSignal
  ): Promise<QueueItem> => {
    this.queue.assertMayChange(queueItemId)
    const { holdQueuedMessage, sessionId } = this.#options
    return holdQueuedMessage({ sessionId, queueItemId, editId }, signal)
  }

  #send(message: MessageToSend, deliver: (request: MessageRequest) => Promise<void>) {
    return this.sentMessages.send(this.#toSent(message), deliver)
  }

  readonly #deliver = async (request: MessageRequest, queueItemId?: string): Promise<void> => {
    const { calls, sessionId, onWork } = this.#options
    if (queueItemId !== undefined) await this.#takeOut(queueItemId)
    const undo = onWork()
    try {
      await calls.sendMessage({ sessionId, ...request })
    } catch (error) {
      undo()
      // A turn has begun meanwhile: the message waits for the next one.
      if (extractProcedureErrorDetails(error)?.reason !== "turn_running") throw error
      await calls.enqueueMessage({ sessionId, ...request })
    }
  }

  /** It may have left the queue before the app ended. */
  async #takeOut(queueItemId: string): Promise<void> {
    try {
      await this.queue.removeQueuedMessage({ queueItemId })
    } catch (error) {
      if (extractProcedureErrorDetails(error)?.code !== "CONFLICT") throw error
    }
  }

  #toSent(message: MessageToSend): SentMessage {
    const { content, idempotencyKey = crypto.randomUUID(), messageContext } = message
    const { sessionId, getMessages } = this.#options
    const request = {
      idempotencyKey,
      content: toUserContentInput(content),
      ...(messageContext && { messageContext })
    }
    return {
      request,
      message: createOptimisticUserMessage(
        idempotencyKey,
        sessionId,
        request.content,
        getMessages().filter((known) => known.idempotencyKey !== idempotencyKey),
        message
      )
    }
  }
}
