import {
  encodeFileToolFailure,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { JsonRpcRequest, JsonRpcResponse } from "../calls/jsonRpc.ts"

/** Why the process has stopped. */
export type FilesLayerStop = "ended" | "unresponsive" | "unresponsive_on_windows"

/** An internal error, in the words of JSON-RPC. */
const FILES_LAYER_STOPPED_JSON_RPC_ERROR = {
  code: -32603,
  message: "The files on the user's computer can't be reached: the connection to them has ended."
} as const

const NEXT =
  "Changes of this call may not have been made. Look at the files before you try again in a new call; if it happens again, tell the user."

const STOP_REASONS: Readonly<Record<FilesLayerStop, string>> = {
  ended: `The program that works with the user's files ended before it answered. ${NEXT}`,
  unresponsive: `The program that works with the user's files stopped answering and was ended. ${NEXT}`,
  unresponsive_on_windows: `The program that works with the user's files stopped answering and was ended. A folder in the cloud or on the network may have kept it waiting. ${NEXT}`
}

/** In place of the process, for a request that nobody will answer any more. */
export function answerForStoppedFilesLayer(
  { id, method, params }: JsonRpcRequest,
  stop: FilesLayerStop
): JsonRpcResponse {
  const name = method === "tools/call" && isRecord(params) ? params["name"] : undefined
  return typeof name === "string"
    ? answerToolCall(id, createFilesLayerStoppedResult(name, stop))
    : { jsonrpc: "2.0", id, error: { ...FILES_LAYER_STOPPED_JSON_RPC_ERROR } }
}

/** A tool's result in place of the server's own: MCP wants to know that nothing follows. */
export function answerToolCall(id: string | number, result: FileToolResult): JsonRpcResponse {
  return { jsonrpc: "2.0", id, result: { ...result, resultType: "complete" } }
}

function createFilesLayerStoppedResult(tool: string, stop: FilesLayerStop): FileToolResult {
  return encodeFileToolFailure({
    code: "files_layer_stopped",
    message: STOP_REASONS[stop],
    details: { tool, stop }
  })
}
