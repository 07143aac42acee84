import type { McpAppPart } from "../../message-model/index.ts"

/** A conversation, by the kind of page that shows it. */
export interface McpAppContext {
  readonly surface: "chat" | "code" | "bots"
  readonly contextId: string
}

export interface McpAppControllerPart extends McpAppPart {
  readonly context: McpAppContext
  /** False for an app that is shown in its message alone. */
  readonly canOpen?: boolean
}

export const getMcpAppContextKey = ({ surface, contextId }: McpAppContext): string =>
  `${surface}:${contextId}`

export const isSameMcpAppContext = (a: McpAppContext, b: McpAppContext): boolean =>
  a.surface === b.surface && a.contextId === b.contextId

export const isMcpAppInContext = (part: McpAppControllerPart, context: McpAppContext): boolean =>
  isSameMcpAppContext(part.context, context)

/** Chats bring back the app that was open. */
export const keepsShownMcpAppHere = ({ surface }: McpAppContext): boolean => surface === "chat"

export const getMcpAppControllerPartKey = ({ context, toolCall }: McpAppControllerPart): string =>
  `${getMcpAppContextKey(context)}:${toolCall.id}`
