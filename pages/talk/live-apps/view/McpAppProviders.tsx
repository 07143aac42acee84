import type { ReactNode } from "react"
import { chatAppController } from "../controller/chatAppController.ts"
import { McpAppControllerProvider } from "../controller/McpAppControllerProvider.tsx"
import { chatAppInteractions } from "../interactions/chatAppInteractions.ts"
import { McpAppInteractionsProvider } from "../interactions/McpAppInteractionsProvider.tsx"
import { McpAppToolCallsProvider } from "../services/McpAppToolCallsProvider.tsx"

/** What all apps of a conversation share, wherever they stand. It comes with the first of them. */
export function McpAppProviders({
  contextId,
  children
}: {
  /** Of the chat or session. */
  readonly contextId: string
  readonly children: ReactNode
}) {
  return (
    <McpAppControllerProvider controller={chatAppController}>
      <McpAppInteractionsProvider registry={chatAppInteractions}>
        <McpAppToolCallsProvider scopeKey={contextId}>{children}</McpAppToolCallsProvider>
      </McpAppInteractionsProvider>
    </McpAppControllerProvider>
  )
}
