/*
 * Returns a copy of a tool's result with a note added: as one more text block on an error, at the
 * end of `stderr` for the shell, otherwise as `approval_note`.
 */
import {
  FILES_LAYER_TOOL_NAMES,
  type FileToolResult
} from "#shared/desktop/files-layer/fileTools.ts"

/** Puts a note for the assistant where it is read with the result. */
export function addNote({
  result,
  toolName,
  note
}: {
  readonly result: FileToolResult
  readonly toolName: string
  readonly note: string
}): FileToolResult {
  if (result.isError === true) {
    return { ...result, content: [...result.content, { type: "text", text: note }] }
  }
  const record = result.structuredContent ?? {}
  const stderr = record["stderr"]
  return {
    ...result,
    structuredContent:
      toolName === FILES_LAYER_TOOL_NAMES.bash && typeof stderr === "string"
        ? { ...record, stderr: appendLine(stderr, note) }
        : { ...record, approval_note: note }
  }
}

/**
 * Keeps the note on a line of its own: "a" and "b" give "a\nb\n", while an empty text gets no
 * blank line first.
 */
function appendLine(text: string, line: string): string {
  return `${text}${text === "" || text.endsWith("\n") ? "" : "\n"}${line}\n`
}
