import { computeBackoffDelay, isRetryableHttpStatus } from "#shared/helpers/retry/index.ts"
import type { waitForChatStreamResume } from "../../../base/wake/index.ts"
import { ChatRequestError } from "../errors/ChatRequestError.ts"
import { toAnswerError, toChatRequestError } from "../errors/toChatRequestError.ts"
import {
  consumeChatStreamResponse,
  type ConsumeChatStreamOptions
} from "../message-store/consumeChatStreamResponse.ts"
import { ChatCompletionFrontendErrorStage } from "./ChatCompletionFrontendError.ts"
import { createCompletionTimer } from "./createCompletionTimer.ts"
import { isChatRequestRecoverable, ReplyBrokenOff } from "./isChatRequestRecoverable.ts"
import { openReply, type ReplyRequest } from "./openReply.ts"
import { parseComplexResponse } from "./parseComplexResponse.ts"

export interface FollowAnswerOptions extends ConsumeChatStreamOptions {
  readonly fetch: typeof fetch
  readonly wait: typeof waitForChatStreamResume
  readonly request: ReplyRequest
  readonly onDisclaimer: (text: string) => void
  /** The answer is complete. The reply may still have something to add. */
  readonly onDone: () => void
  /** Asks for the rest of an answer whose reply broke off. Null when nothing is missing. */
  readonly findRest: () => ReplyRequest | null
}

/** So often in a row a request may get lost before the user hears of it. */
const attempts = { send: 3, resume: 8 } as const

/**
 * Reads an answer to its end, over as many connections as that takes. Throws a `ChatRequestError` when it
 * has no end, and the signal's reason when nobody wants it any more.
 */
export async function followAnswer(options: FollowAnswerOptions): Promise<void> {
  const { signal, findRest } = options
  let { request } = options
  let failures = 0
  const completionTimer = request.type === "send" ? createCompletionTimer() : undefined
  for (;;) {
    const reply = await readReply(request, { ...options, completionTimer })
    if (reply.isComplete) return
    failures = reply.hasBegun ? 1 : failures + 1
    if (failures > attempts[request.type]) throw toChatRequestError(reply.error, reply.phase)
    await options.wait(signal, computeBackoffDelay(failures, { jitter: "equal" }))
    if (reply.hasBegun) {
      const rest = findRest()
      if (!rest) return
      request = rest
    }
  }
}

interface BrokenReply {
  readonly isComplete: false
  /** The service has taken the request. */
  readonly hasBegun: boolean
  readonly phase: "request" | "stream"
  readonly error: unknown
}

/** Reads one connection to its end, and throws what no other connection would mend. */
async function readReply(
  request: ReplyRequest,
  options: FollowAnswerOptions
): Promise<{ readonly isComplete: true } | BrokenReply> {
  const { signal } = options
  const consumer = consumeChatStreamResponse(options)
  let hasBegun = false
  let isComplete = false
  let isCut = false
  let phase: BrokenReply["phase"] = "request"
  try {
    const reader = await openReply(request, signal, options.fetch)
    phase = "stream"
    await parseComplexResponse({
      ...consumer,
      reader,
      signal,
      onBootstrap(bootstrap) {
        hasBegun = true
        consumer.onBootstrap(bootstrap)
      },
      onDone() {
        isComplete = true
        consumer.onDone()
        options.onDone()
      },
      onError(error) {
        throw toAnswerError(error)
      },
      onDisclaimer: options.onDisclaimer,
      // A newer service can tell more than this version shows.
      onUnknownPatch() {},
      onErrorPhase(errorPhase) {
        isCut = errorPhase === "read"
      }
    })
    signal.throwIfAborted()
    consumer.refreshKnowledgeAfterStream()
    if (isComplete) return { isComplete }
    const error = new ReplyBrokenOff("The reply ended before the answer was complete")
    return { isComplete: false, hasBegun, phase, error }
  } catch (error) {
    signal.throwIfAborted()
    if (isComplete) return { isComplete }
    if (isCut || canBeRepeated(error, request)) {
      return { isComplete: false, hasBegun, phase, error }
    }
    throw toChatRequestError(error, phase)
  }
}

function canBeRepeated(error: unknown, request: ReplyRequest): boolean {
  const fallbackStage = ChatCompletionFrontendErrorStage.ApplyChatStreamMessagePatch
  if (isChatRequestRecoverable({ error, fallbackStage })) return true
  const cause = error instanceof Error ? error.cause : null
  const status = cause instanceof ChatRequestError ? cause.httpCode : null
  if (request.type === "send" || status === null) return false
  // The service is there, but does not take what the user has answered: they hear of it at once.
  if (status === 429 && request.body.callbackResults) return false
  // An answer goes on without the page, so its rest can wait until the service is back.
  return isRetryableHttpStatus(status)
}
