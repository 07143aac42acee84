import {
  encodeFileToolFailure,
  FILES_LAYER_TOOL_NAMES,
  type FilesLayerToolName,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { collectProtectedReads } from "../../folder-rules/index.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { ToolCallCancelledError, ToolRefusalError } from "../calls/toolErrors.ts"
import { describeMacosFailure, withPlaceDiagnostics } from "../places/describeMacos.ts"
import { type MacosRecord, runWatchingMacos } from "../places/macosCalls.ts"
import { getExecutionFailureCode } from "../tools/failureCodes.ts"
import { isExpectedError } from "./isExpectedError.ts"
import { askForProtectedReads, noteApprovedReads } from "./protectedReads.ts"

/** Only this one asks the user for protected files. Another may have changed something by then. */
const isProtectedReadTool = (toolName: FilesLayerToolName) =>
  toolName === FILES_LAYER_TOOL_NAMES.readFile

/** Does the tool's own work. */
export type RunTool = (call: ToolCall) => Promise<FileToolResult>

/** The whole way of a call: it never fails, and whatever went wrong is told in its result. */
export async function runFolderTool(call: ToolCall, run: RunTool): Promise<FileToolResult> {
  const { session, toolName, signal } = call
  await session.placeKinds?.load()
  const { result: reads, record } = await runWatchingMacos(signal, () =>
    collectProtectedReads(() => runOnce(call, run))
  )
  const { result, paths, approvedPaths } = reads
  const mayAsk = isProtectedReadTool(toolName)
  if (mayAsk && record.stoppedOn === null && paths.length > 0) {
    // What was read without them would pass for the whole.
    return withPlaceDiagnostics(await askForProtectedReads(call, paths), record)
  }
  const settled = settleResult({ call, result, record })
  const hasNote = mayAsk && approvedPaths.length > 0
  return withPlaceDiagnostics(hasNote ? noteApprovedReads(toolName, settled) : settled, record)
}

/** macOS may have had a word in it. The shell tells of that itself, among all else that it says. */
function settleResult({
  call: { toolName, signal },
  result,
  record
}: {
  readonly call: ToolCall
  readonly result: FileToolResult
  readonly record: MacosRecord
}): FileToolResult {
  if (signal.aborted && record.stoppedOn !== null) return cancelledResult(toolName)
  if (toolName === FILES_LAYER_TOOL_NAMES.bash) return result
  return describeMacosFailure({ toolName, result, record }) ?? result
}

async function runOnce(call: ToolCall, run: RunTool): Promise<FileToolResult> {
  const { session, toolName, signal } = call
  if (signal.aborted) return cancelledResult(toolName)
  try {
    return await run(call)
  } catch (error) {
    if (error instanceof ToolCallCancelledError || signal.aborted) return cancelledResult(toolName)
    // A fault of ours: the host hears of it, and the call goes on to its answer.
    if (!isExpectedError(error)) void Promise.reject(error)
    const message = messageOf(error)
    return encodeFileToolFailure({
      code: getExecutionFailureCode(toolName),
      // A refusal is written for the assistant; all else may name paths of the disk.
      message: error instanceof ToolRefusalError ? message : session.rewriteErrorPaths(message),
      details: { tool: toolName }
    })
  }
}

/** Nobody reads it who has cancelled the call; others may look on. */
function cancelledResult(tool: FilesLayerToolName): FileToolResult {
  return encodeFileToolFailure({
    code: "cancelled",
    message: "The call was cancelled, so nothing changed on the user's computer.",
    details: { tool }
  })
}
