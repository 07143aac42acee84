import type { ReactNode } from "react"
import { chatAppController } from "../controller/chatAppController.ts"
import { McpAppControllerProvider } from "../controller/McpAppControllerProvider.tsx"
import { chatAppInteractions } from "../interactions/chatAppInteractions.ts"
import { McpAppInteractionsProvider } from "../interactions/McpAppInteractionsProvider.tsx"
import { McpAppToolCallsProvider } from "../services/McpAppToolCallsProvider.tsx"

/** What all apps of a chat share, wherever they stand. It comes with the first of them. */
export function McpAppProviders({
  chatId,
  children
}: {
  readonly chatId: string
  readonly children: ReactNode
}) {
  return (
    <McpAppControllerProvider controller={chatAppController}>
      <McpAppInteractionsProvider registry={chatAppInteractions}>
        <McpAppToolCallsProvider scopeKey={chatId}>{children}</McpAppToolCallsProvider>
      </McpAppInteractionsProvider>
    </McpAppControllerProvider>
  )
}
