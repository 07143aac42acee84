import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import type { TerminalOptions } from "../../../talk/steps/index.ts"
import type { McpAppState } from "./displayParts.ts"

/** Whether the session's machine can show the apps of its own servers. */
export type LocalMcpAppSupport = "unsupported" | "resolving" | "supported"

/** The calls behind the apps that a message shows, by id. */
export function getMcpAppRawToolCallById(
  contentChunks: readonly ContentChunk[],
  localMcpApps: LocalMcpAppSupport
): ReadonlyMap<string, ChunkOf<"tool_call">> {
  const shown = new Set(
    contentChunks.flatMap((chunk) =>
      chunk.type === "mcp_app_resource" && showsAsMcpApp(chunk, localMcpApps)
        ? [chunk.toolCallId]
        : []
    )
  )
  return new Map(
    contentChunks.flatMap((chunk) =>
      chunk.type === "tool_call" && chunk.toolType === "raw" && shown.has(chunk.id)
        ? [[chunk.id, chunk] as const]
        : []
    )
  )
}

/** The service shows the apps of connectors, the session's machine those of its own servers. */
export const showsAsMcpApp = (
  { provider }: ChunkOf<"mcp_app_resource">,
  localMcpApps: LocalMcpAppSupport
): boolean =>
  provider === undefined || provider.type === "connector" || localMcpApps !== "unsupported"

export function getMcpAppResourceState(
  { isDone, isInterrupted, confirmationStatus, success }: ChunkOf<"tool_call">,
  { treatActivitiesAsTerminal }: TerminalOptions
): McpAppState {
  if (!isDone) return treatActivitiesAsTerminal ? "failed" : "running"
  const hasFailed = isInterrupted || confirmationStatus === "denied" || success === false
  return hasFailed ? "failed" : "completed"
}
