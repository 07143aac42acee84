import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { LOCAL_BRIDGE_CALL_META_KEYS } from "#shared/service/local-bridge/localBridge.ts"
import {
  answerToolCall,
  isRequest,
  type JsonRpcMessage,
  type JsonRpcRequest,
  type JsonRpcResponse
} from "../../files-layer/index.ts"
import { LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES } from "../limits.ts"
import { sizeInMebibytes } from "../session/sizeInMebibytes.ts"

export const APP_TOOL_CALL_MESSAGES = {
  unreadableResult: "The tool ran, but its result can't be sent back from the user's computer.",
  unreadableCall: "The call names no tool, or its arguments are no record."
} as const

/** A use of a tool that a program on the user's computer has. */
export interface AppToolCall {
  readonly name: string
  readonly arguments: Readonly<Record<string, unknown>>
}

export interface AppToolRequest {
  readonly id: JsonRpcRequest["id"]
  /** Whoever asks wants to hear under it how the call gets on. */
  readonly progressToken: unknown
  /** Null when the call can't be read. */
  readonly call: AppToolCall | null
}

/** Null for any other message. */
export function readAppToolRequest(message: JsonRpcMessage): AppToolRequest | null {
  if (!isRequest(message) || message.method !== "tools/call") return null
  const { id, params } = message
  if (!isRecord(params)) return null
  const { name, arguments: values = {}, _meta: meta } = params
  if (!isRecord(meta) || meta[LOCAL_BRIDGE_CALL_META_KEYS.appTool] !== true) return null
  const isReadable = typeof name === "string" && isRecord(values)
  return {
    id,
    progressToken: meta["progressToken"],
    call: isReadable ? { name, arguments: values } : null
  }
}

/** The answer to a call, or the word that it can't be sent. */
export function toAnswer(
  id: JsonRpcRequest["id"],
  result: Readonly<Record<string, unknown>>
): JsonRpcResponse {
  const answer = { jsonrpc: "2.0", id, result }
  const bytes = measure(answer)
  if (bytes === null) return refuse(id, APP_TOOL_CALL_MESSAGES.unreadableResult)
  if (bytes <= LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES) return answer
  const size = sizeInMebibytes(bytes)
  const limit = sizeInMebibytes(LOCAL_BRIDGE_APP_TOOL_MAX_RESULT_BYTES)
  return refuse(
    id,
    `The tool ran, but its result is too large to send back from the user's computer (${size}, at most ${limit}). If the tool can return less at once, call it that way.`
  )
}

export const refuse = (id: JsonRpcRequest["id"], text: string): JsonRpcResponse =>
  answerToolCall(id, { isError: true, content: [{ type: "text", text }] })

/** Null for what JSON has no words for. */
function measure(answer: JsonRpcResponse): number | null {
  try {
    return Buffer.byteLength(JSON.stringify(answer))
  } catch {
    return null
  }
}
