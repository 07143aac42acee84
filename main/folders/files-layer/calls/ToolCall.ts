import type { FilesLayerToolName } from "#shared/desktop/files-layer/fileTools.ts"
import type { FolderSession } from "./FolderSession.ts"

/** A call of the assistant's, on its way through the layer. */
export interface ToolCall {
  readonly session: FolderSession
  readonly toolName: FilesLayerToolName
  /** Aborted when the client takes the call back. */
  readonly signal: AbortSignal
  /** Absent for a call that no message asked for. */
  readonly request?: ToolRequest
}

export interface ToolRequest {
  /** Of the message; the host knows the call by it. */
  readonly id: string | number
  readonly meta: Readonly<Record<string, unknown>>
}
