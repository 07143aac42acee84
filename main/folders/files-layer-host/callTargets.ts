import { isRecord } from "#shared/helpers/values/isRecord.ts"
import {
  type DownloadTargets,
  type JsonRpcMessage,
  readDownloadTargets,
  readUploadTarget,
  type UploadTarget
} from "../files-layer/index.ts"

/** The files that the service gives a shell call along. */
export function readCallDownloadTargets(request: JsonRpcMessage): DownloadTargets {
  const tool = readCalledTool(request)
  return tool ? readDownloadTargets(tool) : { status: "none" }
}

/** Where the service wants the file that a call reads. Null when it wants none. */
export function readCallUploadTarget(request: JsonRpcMessage): UploadTarget | null {
  const tool = readCalledTool(request)
  return tool && readUploadTarget(tool)
}

function readCalledTool({ method, params }: JsonRpcMessage) {
  if (method !== "tools/call" || !isRecord(params) || typeof params["name"] !== "string")
    return null
  return { name: params["name"], arguments: params["arguments"], meta: params["_meta"] }
}
