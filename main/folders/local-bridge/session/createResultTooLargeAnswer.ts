import { encodeFileToolFailure } from "#shared/desktop/files-layer/fileTools.ts"
import { LOCAL_BRIDGE_MAX_FRAME_BYTES } from "#shared/service/local-bridge/localBridge.ts"
import { answerToolCall, type JsonRpcResponse } from "../../files-layer/index.ts"
import { sizeInMebibytes } from "./sizeInMebibytes.ts"

const LOCAL_BRIDGE_RESULT_TOO_LARGE_CODE = "result_too_large"

/** In place of an answer that fits into no frame. */
export function createResultTooLargeAnswer({
  id,
  toolName,
  bytes
}: {
  readonly id: string | number
  readonly toolName: string
  readonly bytes: number
}): JsonRpcResponse {
  const size = sizeInMebibytes(bytes)
  const limit = sizeInMebibytes(LOCAL_BRIDGE_MAX_FRAME_BYTES)
  const failure = encodeFileToolFailure({
    code: LOCAL_BRIDGE_RESULT_TOO_LARGE_CODE,
    message: `The result of this call is too large to send back from the user's computer (${size}, at most ${limit}). Read less at once: read_file with an offset and a limit, or a narrower command, such as head, tail or grep with a pattern.`,
    details: { tool: toolName }
  })
  return answerToolCall(id, failure)
}
