import type { ChunkOf, ContentChunk } from "#shared/service/code/chunks.ts"
import { createKeepSame } from "../../../talk/message-model/index.ts"
import type { TerminalOptions } from "../../../talk/steps/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import type { CodeMcpAppPart, McpAppState } from "./displayParts.ts"

/** Whether the session's machine can show the apps of its own servers. */
export type LocalMcpAppSupport = "unsupported" | "resolving" | "supported"

const noCalls: ReadonlyMap<string, ChunkOf<"tool_call">> = new Map()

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
  if (shown.size === 0) return noCalls
  return new Map(
    contentChunks.flatMap((chunk) =>
      chunk.type === "tool_call" && chunk.toolType === "raw" && shown.has(chunk.id)
        ? [[chunk.id, chunk] as const]
        : []
    )
  )
}

/** The service shows the apps of connectors, the session's machine those of its own servers. */
const showsAsMcpApp = (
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

const keepSame = createKeepSame()

/** Nothing while the call that it shows is not there. */
export function toMcpAppParts(
  chunk: ChunkOf<"mcp_app_resource">,
  calls: ReadonlyMap<string, ChunkOf<"tool_call">>,
  terminalOptions: TerminalOptions
): readonly CodeMcpAppPart[] {
  const { type, uri, toolCallId, integrationId } = chunk
  const toolCall = calls.get(toolCallId)
  if (!toolCall) return []
  const status = getMcpAppResourceState(toolCall, terminalOptions)
  // Connectors are only named by their id.
  const provider = chunk.provider ?? keepSame(chunk, { type: "connector" as const, integrationId })
  return [keepSame(toolCall, { type, uri, toolCall, status, provider })]
}

/** All apps that some messages show, wherever their servers run. */
export const listMcpAppParts = (
  messages: readonly Pick<SessionMessage, "contentChunks" | "status">[]
): readonly CodeMcpAppPart[] =>
  messages.flatMap(({ contentChunks, status }) => {
    const apps = contentChunks.filter((chunk) => chunk.type === "mcp_app_resource")
    if (apps.length === 0) return []
    const calls = getMcpAppRawToolCallById(contentChunks, "supported")
    const terminalOptions = { treatActivitiesAsTerminal: status !== "generating" }
    return apps.flatMap((app) => toMcpAppParts(app, calls, terminalOptions))
  })
