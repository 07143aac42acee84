import type { IFileSystem } from "just-bash"
import {
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { addNote } from "../../folder-rules/index.ts"
import { createCopyOnWriteLayer } from "../pending/createCopyOnWriteLayer.ts"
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
  run: (files: IFileSystem) => Promise<FileToolResult>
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
  return landChangeSet({ call, changeSet, readPendingBytes, result })
}
