/*
 * Maps a tool's name to the code that reports its failure, with one general code for names other
 * than the three file tools.
 */
import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"

/**
 * "as const" keeps the values literal, so the type below is a union of exactly these strings and
 * grows with this object.
 */
const FILE_TOOL_FAILURE_CODES = {
  readFileFailed: "read_file_failed",
  editFailed: "edit_failed",
  writeFileFailed: "write_file_failed",
  executionFailed: "execution_failed"
} as const
export type FileToolFailureCode =
  (typeof FILE_TOOL_FAILURE_CODES)[keyof typeof FILE_TOOL_FAILURE_CODES]

/** What a tool's failure is called when nothing more is known of it. */
export function getExecutionFailureCode(toolName: string): FileToolFailureCode {
  switch (toolName) {
    case FILES_LAYER_TOOL_NAMES.readFile:
      return FILE_TOOL_FAILURE_CODES.readFileFailed
    case FILES_LAYER_TOOL_NAMES.edit:
      return FILE_TOOL_FAILURE_CODES.editFailed
    case FILES_LAYER_TOOL_NAMES.writeFile:
      return FILE_TOOL_FAILURE_CODES.writeFileFailed
    default:
      return FILE_TOOL_FAILURE_CODES.executionFailed
  }
}
