import {
  answerToolCall,
  isRequest,
  type JsonRpcMessage,
  type JsonRpcRequest,
  readCancelledId
} from "../files-layer/index.ts"
import type { CallId, FilesLayerHostOptions, TakenAnswer } from "./hostInterfaces.ts"
import { readRelayedCall, type RelayedCall } from "./readRelayedCall.ts"
import { refuseFromAnswer } from "./refuseFromAnswer.ts"
import type { Requests } from "./Requests.ts"

const PENDING_REQUEST_ID_JSON_RPC_ERROR = {
  code: -32600,
  message: "Another request has this id already."
} as const

type KnownCall = RelayedCall & { readonly toolCallId: string }
type LookUp = NonNullable<FilesLayerHostOptions["takeRecordedAnswer"]>

/**
 * Brings the client's messages to the process in their order, though some have to wait: the user may have
 * answered a call that was asked about, and the answer goes along.
 */
export function createRelay({
  options: { folderPath, log, takeRecordedAnswer },
  requests,
  deliver,
  pass,
  canTakeAnswers,
  onCancelled
}: {
  readonly options: FilesLayerHostOptions
  readonly requests: Requests
  /** To the client. */
  readonly deliver: (message: JsonRpcMessage) => void
  /** To the process, unless it is not there: then it throws, or answers itself and does not call `file`. */
  readonly pass: (message: JsonRpcMessage, file: () => boolean) => void
  readonly canTakeAnswers: () => boolean
  readonly onCancelled: (id: CallId) => void
}): (message: JsonRpcMessage) => Promise<void> {
  let last: Promise<void> = Promise.resolve()
  let waitingCount = 0

  async function takeAnswer(
    { id }: JsonRpcRequest,
    call: KnownCall,
    lookUp: LookUp
  ): Promise<TakenAnswer | null> {
    // An answer is given once: it waits while nobody could use it.
    if (!canTakeAnswers() || requests.isTaken(id)) return null
    try {
      return await lookUp(call)
    } catch (error) {
      log.warn("Local Folder recorded answer lookup failed", { error })
      return null
    }
  }

  function relay(
    message: JsonRpcMessage,
    call: RelayedCall | null,
    recordedAnswer: TakenAnswer | null
  ): void {
    pass(message, () => {
      if (isRequest(message)) return file(message, call, recordedAnswer)
      const cancelledId = readCancelledId(message)
      if (cancelledId !== null) {
        requests.cancel(cancelledId)
        onCancelled(cancelledId)
      }
      return true
    })
  }

  /** False when the request is answered here. */
  function file(
    request: JsonRpcRequest,
    call: RelayedCall | null,
    recordedAnswer: TakenAnswer | null
  ): boolean {
    const { id } = request
    if (requests.isTaken(id)) {
      log.warn("Local Folder request refused")
      deliver({ jsonrpc: "2.0", id, error: { ...PENDING_REQUEST_ID_JSON_RPC_ERROR } })
      return false
    }
    const refusal =
      call && recordedAnswer
        ? refuseFromAnswer({ tool: call.toolName, answer: recordedAnswer, mountedRoot: folderPath })
        : null
    if (refusal) {
      deliver(answerToolCall(id, refusal))
      return false
    }
    requests.add({ request, call, recordedAnswer, relayedAt: Date.now() })
    return true
  }

  return async (message) => {
    const call = isRequest(message) ? readRelayedCall(message) : null
    const known = isRequest(message) && call && isKnown(call) && takeRecordedAnswer
    if (!known && waitingCount === 0) {
      relay(message, call, null)
      return
    }
    waitingCount++
    const before = last
    const relayed = (async () => {
      await before
      try {
        relay(message, call, known ? await takeAnswer(message, call, takeRecordedAnswer) : null)
      } finally {
        waitingCount--
      }
    })()
    // One message's failure is not the next one's.
    last = relayed.catch(() => {})
    await relayed
  }
}

function isKnown(call: RelayedCall): call is KnownCall {
  return call.toolCallId !== undefined
}
