/** The tools that the files layer serves, as the assistant calls them. */
export const FILES_LAYER_TOOL_NAMES = {
  readFile: "file_system.read_file",
  edit: "file_system.edit",
  writeFile: "file_system.write_file",
  bash: "bash"
} as const
export type FilesLayerToolName =
  (typeof FILES_LAYER_TOOL_NAMES)[keyof typeof FILES_LAYER_TOOL_NAMES]

/** What a tool answers over MCP. */
export interface FileToolResult {
  readonly content: readonly { readonly type: "text"; readonly text: string }[]
  readonly structuredContent?: Readonly<Record<string, unknown>>
  readonly isError?: boolean
  readonly _meta?: Readonly<Record<string, unknown>>
}

export interface FileToolFailure {
  readonly code: string
  /** For the assistant: what happened, and what to do next. */
  readonly message: string
  readonly details: { readonly tool: string; readonly [detail: string]: unknown }
}

/** The record's text follows last, when all notes have found their place in it: see `withRecordText`. */
export function encodeFileToolSuccess(record: object): FileToolResult {
  return { content: [], structuredContent: { ...record } }
}

export function encodeFileToolFailure({ code, message, details }: FileToolFailure): FileToolResult {
  return {
    isError: true,
    content: [{ type: "text", text: message }],
    structuredContent: { code, details }
  }
}

/** Clients that know nothing of records read the same as text. */
export function withRecordText(result: FileToolResult): FileToolResult {
  if (result.isError === true || result.content.length > 0) return result
  return {
    ...result,
    content: [{ type: "text", text: JSON.stringify(result.structuredContent ?? {}) }]
  }
}
