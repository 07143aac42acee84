/*
 * Builds the drawn form of shell commands and of file reads, writes and edits. The kind picks a
 * builder, which parses the input and, once the effect has completed, the output. The file
 * builders describe one operation and wrap it with filePayload. Undefined means that there is
 * nothing to draw, and genericToolChunk then shows the raw input and the result in words. Since
 * completedOutput hides the output until completion, one builder serves both the running and the
 * finished step.
 */
import {
  FileEditInputSchema,
  FileEditOutputSchema,
  FileReadInputSchema,
  FileReadOutputSchema,
  FileWriteInputSchema,
  FileWriteOutputSchema,
  ShellInputSchema,
  ShellOutputSchema
} from "#shared/desktop/agent-runtime/effects.ts"
import type { FileOperation, ToolWork } from "#shared/service/code/toolWork.ts"
import { permissionDetailCandidate } from "../../asks/permissionEffect.ts"
import type { EntryOf } from "../Entry.ts"
import { effectResult, terminalEffect } from "./effectResult.ts"

type Effect = EntryOf<"effect">
type CommandResult = Extract<ToolWork["toolUIState"], { readonly type: "command" }>["result"]

/** What pages draw of a command or of work on a file. None when there is nothing but a result to show. */
export function toolWorkingPayload(entry: Effect): ToolWork | undefined {
  const { kind } = entry.detail
  // Shell comes before the check for failure because a command carries its error in its own
  // result. A failed file step gets no payload, so its message reaches the chunk as publicResult.
  if (kind === "shell") return commandPayload(entry)
  if (entry.state.status === "failed") return undefined
  if (kind === "file_read") return fileReadPayload(entry)
  if (kind === "file_write") return fileWritePayload(entry)
  return kind === "file_edit" ? fileEditPayload(entry) : undefined
}

function commandPayload(entry: Effect): ToolWork | undefined {
  const input = ShellInputSchema.safeParse(entry.detail.input).data
  if (!input) return undefined
  const { command, description } = input
  return {
    type: "tool",
    content: `$ ${command}`,
    toolUIState: {
      type: "command",
      toolCallId: entry.id,
      command,
      ...(description && { description }),
      result: commandResult(entry)
    }
  }
}

/**
 * A cancelled or skipped command counts as failed. The error is then what a cancelled one had
 * printed or, without that, the status itself, such as "cancelled".
 */
function commandResult(entry: Effect): CommandResult {
  const { status, error, output, outputText } = entry.state
  if (!terminalEffect(entry)) return { status: "running" }
  if (status === "failed") return { status: "failed", error: error?.message ?? "" }
  if (status !== "completed") return { status: "failed", error: effectResult(entry) ?? status }
  const streams = ShellOutputSchema.safeParse(output).data
  // Empty streams are dropped before the join, so "ok" and "" give "ok" with no break at the end.
  const printed = streams
    ? [streams.stdout, streams.stderr].filter(Boolean).join("\n")
    : (outputText ?? "")
  return { status: "success", output: printed }
}

/** A completed one tells what was really read. */
function fileReadPayload(entry: Effect): ToolWork | undefined {
  const input = FileReadInputSchema.safeParse(entry.detail.input).data
  if (!input) return undefined
  const read = FileReadOutputSchema.safeParse(completedOutput(entry)).data
  return filePayload(
    entry,
    read
      ? { type: "read", uri: read.filePath, offset: read.startLine - 1, linesRead: read.numLines }
      : { type: "read", uri: input.filePath, offset: input.offset ?? 0, linesRead: 0 }
  )
}

/**
 * Gives nothing before completion, since only the output tells whether the file existed.
 */
function fileWritePayload(entry: Effect): ToolWork | undefined {
  const input = FileWriteInputSchema.safeParse(entry.detail.input).data
  const output = FileWriteOutputSchema.safeParse(completedOutput(entry)).data
  const operation = input && output && fileWriteOperation(input, output)
  return operation && filePayload(entry, operation)
}

function fileWriteOperation(
  { filePath: uri, content }: { readonly filePath: string; readonly content: string },
  written: { readonly fileExisted: boolean; readonly previousContent?: string | null | undefined }
): FileOperation | undefined {
  if (!written.fileExisted) return { type: "create", uri, content }
  const before = written.previousContent
  // A replacement needs the old text; without it the step falls back to the generic chunk. An
  // empty string passes, as the known content of an empty file.
  if (typeof before !== "string") return undefined
  const blocks = [{ search: before, replace: content }]
  return { type: "replace", uri, fileContentBefore: before, blocks }
}

function fileEditPayload(entry: Effect): ToolWork | undefined {
  const input = FileEditInputSchema.safeParse(permissionDetailCandidate(entry.detail)).data
  if (!input || input.changes.length === 0) return undefined
  return filePayload(entry, fileEditOperation(entry, input))
}

/** Until the places are known, the change is shown by what is looked for. */
function fileEditOperation(
  entry: Effect,
  {
    filePath: uri,
    changes
  }: {
    readonly filePath: string
    readonly changes: readonly { readonly oldString: string; readonly newString: string }[]
  }
): FileOperation {
  const edited = FileEditOutputSchema.safeParse(completedOutput(entry)).data
  if (edited) {
    const blocks = edited.occurrences.map(({ startLine, oldText, newText }) => ({
      oldStartLine: startLine,
      oldLines: toContentLines(oldText),
      newStartLine: startLine,
      newLines: toContentLines(newText)
    }))
    return { type: "replace_preview", uri, blocks }
  }
  // The old strings are joined with nothing between them: "x" and "1\n" give "x1\n".
  return {
    type: "replace",
    uri,
    fileContentBefore: changes.map(({ oldString }) => oldString).join(""),
    blocks: changes.map(({ oldString, newString }) => ({ search: oldString, replace: newString }))
  }
}

const filePayload = ({ id }: Effect, operation: FileOperation): ToolWork => ({
  type: "tool",
  content: `# ${operation.uri}`,
  toolUIState: { type: "file", toolCallId: id, operations: [operation] }
})

const completedOutput = ({ state: { status, output } }: Effect): unknown =>
  status === "completed" ? output : undefined

/** A break at the end begins no line of its own. */
function toContentLines(text: string): string[] {
  // The pair \r\n stands first in the pattern so that it counts as one break. "x\n" gives ["x"],
  // "y\nz" gives ["y", "z"], and an empty text gives no lines.
  const lines = text.split(/\r\n|\n|\r/)
  if (lines.at(-1) === "") lines.pop()
  return lines
}
