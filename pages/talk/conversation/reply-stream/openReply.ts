/*
 * Posts chat requests as JSON and hands back a reader for the reply's body. A send goes straight
 * through `post`, while a resume goes through `postInTime`, which races the same call against a
 * timeout. A failure on either way leaves `openReply` wrapped with the stage of its request, and
 * `isChatRequestRecoverable` judges by that stage and the cause. A stop is posted without the
 * wrapping.
 */
import {
  chatRequestPaths,
  type ResumeRequest,
  type SendRequest,
  type StopRequest
} from "#shared/records/chat/index.ts"
import { startChatStreamResumeConnectTimeout } from "../../../base/wake/index.ts"
import { toRefusalError } from "../errors/toChatRequestError.ts"
import {
  ChatCompletionFrontendError,
  ChatCompletionFrontendErrorStage
} from "./ChatCompletionFrontendError.ts"
import { combineAbortSignals } from "./combineAbortSignals.ts"
import { ReplyBrokenOff } from "./isChatRequestRecoverable.ts"
import type { BodyReader } from "./readDataStream.ts"

type Fetch = typeof globalThis.fetch

/** What the service answers with a reply stream. */
export type ReplyRequest =
  | { readonly type: "send"; readonly body: SendRequest }
  | { readonly type: "resume"; readonly body: ResumeRequest }

const stages = {
  send: ChatCompletionFrontendErrorStage.SendChatRequest,
  resume: ChatCompletionFrontendErrorStage.SendResumeRequest
} as const

/** Nobody waits longer for the rest of an answer to begin. */
const resumeConnectTimeoutMs = 15_000

/** Asks, and gives the body of the answer. Throws a `ChatRequestError` when the service refuses. */
export async function openReply(
  request: ReplyRequest,
  signal: AbortSignal,
  fetch: Fetch
): Promise<BodyReader> {
  try {
    const response = await (request.type === "send"
      ? post(chatRequestPaths.send, request.body, signal, fetch)
      : postInTime(chatRequestPaths.resume, request.body, signal, fetch))
    // The reader locks the body, so from here on only its holder can read or cancel it.
    return response.body!.getReader()
  } catch (cause) {
    throw new ChatCompletionFrontendError(stages[request.type], cause)
  }
}

/** The answer is then over in the service, too. */
export async function requestStop(
  request: StopRequest,
  signal: AbortSignal,
  fetch: Fetch
): Promise<void> {
  await post(chatRequestPaths.stop, request, signal, fetch)
}

async function postInTime(
  path: string,
  body: ResumeRequest,
  signal: AbortSignal,
  fetch: Fetch
): Promise<Response> {
  // Ends this one request when time runs out, without touching the caller's signal.
  const late = new AbortController()
  const { timedOut, cancel } = startChatStreamResumeConnectTimeout(signal, resumeConnectTimeoutMs)
  try {
    // Without the `await`, the `finally` would call `cancel` before the race was settled.
    return await Promise.race([
      post(path, body, combineAbortSignals([signal, late.signal]), fetch),
      timedOut.then(() => {
        // Losing the race would not end the request by itself. The error thrown next counts as
        // recoverable, which an `AbortError` does not.
        late.abort()
        throw new ReplyBrokenOff("The service does not answer")
      })
    ])
  } finally {
    cancel()
  }
}

async function post(
  path: string,
  body: object,
  signal: AbortSignal,
  fetch: Fetch
): Promise<Response> {
  const response = await fetch(path, {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(body),
    signal
  })
  // `fetch` resolves for error statuses as well, so a refusal has to be thrown here.
  if (!response.ok) throw await toRefusalError(response, path)
  return response
}
