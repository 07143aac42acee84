import {
  encodeFileToolFailure,
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { addNote, CHANGE_SET_FAILURE_CODES } from "../../folder-rules/index.ts"
import { toMountPath } from "../../mount-paths/index.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { ToolCallCancelledError } from "../calls/toolErrors.ts"
import { createCopyOnWriteLayer, type LayerFileSystem } from "../pending/createCopyOnWriteLayer.ts"
import { readChangeSet } from "../pending/readChangeSet.ts"
import { isStoppedByMacos } from "../places/macosCalls.ts"
import { findEmptied, findRefusedLoss, findUncopied } from "./findRefusedLoss.ts"
import { landChangeSet } from "./landChangeSet.ts"
import { renameErrorPaths } from "./renameErrorPaths.ts"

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
  if (toolName === FILES_LAYER_TOOL_NAMES.bash) {
    const lost = findRefusedLoss(changeSet, layer.refused)
    if (lost !== null) {
      const mountPath = toMountPath(lost)
      return refuseLoss(
        `couldn't read or move \`${mountPath}\`, and would replace or remove it all the same`,
        result
      )
    }
    const said = result.structuredContent?.["stderr"]
    const stderr = typeof said === "string" ? said : ""
    const uncopied = findUncopied(changeSet, stderr)
    if (uncopied !== null) {
      return refuseLoss(`made no copy, and would remove \`${uncopied}\` all the same`, result)
    }
    const emptied = stderr === "" ? null : findEmptied(changeSet)
    if (emptied !== null) {
      return refuseLoss(`failed in part, and would leave nothing of \`${emptied}\``, result)
    }
  }
  return landChangeSet({ call, changeSet, readPendingBytes, result })
}

function refuseLoss(why: string, { structuredContent }: FileToolResult): FileToolResult {
  return encodeFileToolFailure({
    code: CHANGE_SET_FAILURE_CODES.refused,
    message: `These commands ${why}. Nothing changed on the user's computer. If that is what the user wants, do it in a call of its own.`,
    details: { tool: FILES_LAYER_TOOL_NAMES.bash, ...structuredContent }
  })
}
