/*
 * Makes the answers for calls that meet protected files: a failure when the user has yet to
 * approve or has declined, and a note on the result when they approved before. The host of the
 * session gives the verdict, and the decision drawn from it picks the words for the assistant.
 */
import {
  encodeFileToolFailure,
  type FilesLayerToolName,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"
import { whenAborted } from "../../../base/waits/index.ts"
import {
  addNote,
  describeDeclinedReads,
  describeProtectedPaths,
  toReadDecision
} from "../../folder-rules/index.ts"
import type { ToolCall } from "../calls/ToolCall.ts"

const APPROVED_READ_NOTE =
  "The user approved reading a protected file for this. Use what it holds for this task only, and don't repeat its secrets."

const CLOSINGS = {
  awaiting_approval:
    "Oska is asking the user now, and nothing was read yet. End your turn here: the call runs again when they have answered.",
  inside_program:
    "A program can't wait for that, so nothing was read. Read it with a tool call of its own.",
  undecided: "The user couldn't be asked, so nothing was read. Try again in a new call."
} as const

/** The answer of a call that would have read protected files: the user is asked first. */
export async function askForProtectedReads(
  { session, toolName, request, signal }: ToolCall,
  mountPaths: readonly string[]
): Promise<FileToolResult> {
  // Without a request there is no id to ask under, so the host isn't called and the null becomes
  // "undecided" below. The race lets an abort end the wait while the host is still busy.
  const verdict = request
    ? await Promise.race([
        session.host.ruleOnProtectedReads({ callId: request.id, toolName, paths: mountPaths }),
        whenAborted(signal)
      ])
    : null
  const decision = toReadDecision(verdict ?? { type: "undecided" })
  return encodeFileToolFailure({
    code: `read_${decision.type}`,
    message:
      decision.type === "read_declined"
        ? describeDeclinedReads(decision.paths)
        : describeProtectedPaths({ mountPaths, closing: CLOSINGS[decision.type] }),
    details: { tool: toolName }
  })
}

/** For files that the user has approved before. */
export function noteApprovedReads(
  toolName: FilesLayerToolName,
  result: FileToolResult
): FileToolResult {
  if (result.isError) return result
  const earlier = result.structuredContent?.["approval_note"]
  // A note that is there already is joined behind the new one, so that addNote gets both as one
  // string.
  const note = typeof earlier === "string" ? `${APPROVED_READ_NOTE} ${earlier}` : APPROVED_READ_NOTE
  return addNote({ result, toolName, note })
}
