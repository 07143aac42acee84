import type { ChunkOf } from "#shared/records/chat/index.ts"

/** A chat's tool call as the app that shows it needs it. */
export interface McpToolCall extends Pick<
  ChunkOf<"tool_call">,
  "isDone" | "publicArguments" | "publicResult" | "publicMetadata"
> {
  /** Changes whenever the result does. */
  readonly resultSignature?: string | undefined
}
