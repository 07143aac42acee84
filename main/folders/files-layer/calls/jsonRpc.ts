/*
 * Sorts JSON-RPC messages by shape: a value is first checked as a message, then told apart as
 * request or response by whether it has a `method` and a string or number id. A notification, with
 * a method but no id, is neither.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** One message of JSON-RPC 2.0. */
export type JsonRpcMessage = Readonly<Record<string, unknown>>

export interface JsonRpcRequest extends JsonRpcMessage {
  readonly id: string | number
  readonly method: string
}

export interface JsonRpcResponse extends JsonRpcMessage {
  readonly id: string | number
}

export function isJsonRpcMessage(value: unknown): value is JsonRpcMessage {
  if (!isRecord(value) || value["jsonrpc"] !== "2.0") return false
  if ("method" in value) return typeof value["method"] === "string"
  // An id of null passes here, yet isResponse turns such a message down.
  return "id" in value && ("result" in value || "error" in value)
}

export function isRequest(message: JsonRpcMessage): message is JsonRpcRequest {
  return "method" in message && isId(message["id"])
}

export function isResponse(message: JsonRpcMessage): message is JsonRpcResponse {
  return !("method" in message) && isId(message["id"])
}

/** The request that nobody waits for any more, when the message says so. */
export function readCancelledId({ method, params }: JsonRpcMessage): JsonRpcRequest["id"] | null {
  const id =
    method === "notifications/cancelled" && isRecord(params) ? params["requestId"] : undefined
  // Id 0 is valid, so compare the result with null instead of testing its truth.
  return isId(id) ? id : null
}

function isId(value: unknown): value is string | number {
  return typeof value === "string" || typeof value === "number"
}
