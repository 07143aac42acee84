import {
  encodeFileToolFailure,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { addNote, CHANGE_SET_FAILURE_CODES } from "../../folder-rules/index.ts"
import { toMountPath } from "../../mount-paths/index.ts"
import { findRefusedLoss } from "../change-sets/findRefusedLoss.ts"
import { createCopyOnWriteLayer, type LayerFileSystem } from "../pending/createCopyOnWriteLayer.ts"
import { readChangeSet } from "../pending/readChangeSet.ts"
import { isStoppedByMacos } from "../places/macosCalls.ts"
import { landChangeSet } from "./landChangeSet.ts"
import { renameErrorPaths } from "./renameErrorPaths.ts"
import type { ToolCall } from "./ToolCall.ts"
import { ToolCallCancelledError } from "./toolErrors.ts"

const NOTHING_CHANGED = "The call failed, so none of its changes were made on the user's computer."

/**
 * Runs a tool that may change files. It works on a view of the folders that takes all changes; what has
 * come together at the end is ruled on, and then done.
 */
export async function runChangeCall(
  call: ToolCall,
  run: (files: LayerFileSystem) => Promise<FileToolResult>
): Promise<FileToolResult> {
  const { session, toolName, signal } = call
  const layer = createCopyOnWriteLayer({ disk: session.files, signal })
  const result = await run(renameErrorPaths(layer.files, session.rewriteErrorPaths))
  if (signal.aborted) throw new ToolCallCancelledError()
  layer.pending.requireWithinLimits()
  layer.pending.freeze()
  const { changeSet, readPendingBytes } = readChangeSet(layer.pending)
  // Whoever answers for a call that waits for macOS says that nothing has changed.
  const isWaiting = toolName !== FILES_LAYER_TOOL_NAMES.bash && isStoppedByMacos()
  if (isWaiting || changeSet.entries.length === 0) return result
  if (result.isError) return addNote({ result, toolName, note: NOTHING_CHANGED })
  // The other tools write what they were told, and nothing that they have read.
  const lost =
    toolName === FILES_LAYER_TOOL_NAMES.bash ? findRefusedLoss(changeSet, layer.refused) : null
  if (lost !== null) return refuseLoss(toMountPath(lost), result)
  return landChangeSet({ call, changeSet, readPendingBytes, result })
}

function refuseLoss(mountPath: string, { structuredContent }: FileToolResult): FileToolResult {
  return encodeFileToolFailure({
    code: CHANGE_SET_FAILURE_CODES.refused,
    message: `These commands couldn't read or move \`${mountPath}\`, and would replace or remove it all the same. Nothing changed on the user's computer. If that is what the user wants, do it in a call of its own.`,
    details: { tool: FILES_LAYER_TOOL_NAMES.bash, ...structuredContent }
  })
}
