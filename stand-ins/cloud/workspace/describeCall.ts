/*
 * Turns a wanted call, and its answer once there is one, into the arguments that a chat shows. A
 * shell command appears with its state and output, and a call of any other tool as one operation
 * on a file.
 */
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { ComputerCall } from "../answers/AnswerWriter.ts"
import type { ToolAnswer, WantedCall } from "./tasks/FolderTask.ts"

/** What a chat shows of a call. */
export function describeCall(
  { tool, arguments: values, done }: WantedCall,
  answer?: ToolAnswer
): ComputerCall["arguments"] {
  if (tool === FILES_LAYER_TOOL_NAMES.bash) {
    return {
      type: "tool",
      // By which its changes are offered to be undone.
      description: done,
      toolUIState: {
        type: "command",
        command: String(values["command"]),
        description: done,
        result: describeOutput(answer)
      }
    }
  }
  // Only the last part of the path is shown: "/a/b/week.md" becomes "week.md".
  const uri = String(values["file_path"]).split("/").at(-1)!
  const operation =
    tool === FILES_LAYER_TOOL_NAMES.writeFile
      ? { type: "create", uri, content: String(values["content"]) }
      : { type: "read", uri, offset: 0, linesRead: answer?.record["lines_read"] ?? 0 }
  return { type: "tool", toolUIState: { type: "file", operations: [operation] } }
}

/**
 * No answer means that the command still runs. A failure shows its text, because its record may be
 * empty.
 */
function describeOutput(answer: ToolAnswer | undefined): Readonly<Record<string, unknown>> {
  if (!answer) return { status: "running" }
  return answer.isError
    ? { status: "failed", error: answer.text }
    : { status: "success", output: answer.record["stdout"] }
}
