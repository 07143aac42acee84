/*
 * Shows the debug panel for the current chat while it is open for that conversation, and loads the
 * panel's code separately.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import { useChat } from "../conversation/index.ts"
import type { DebugPanelProps } from "./DebugPanel.tsx"
import { useIsDebugPanelOpen } from "./debugPanels.ts"

const DebugPanel = createLateComponent<DebugPanelProps>(
  async () => (await import("./DebugPanel.tsx")).DebugPanel
)

/** What the service knows of the chat, while somebody looks into it. */
export function ChatDebugPanel() {
  const { chatId, conversation } = useChat()
  const isOpen = useIsDebugPanelOpen(conversation.name)
  // A chat without an id yet has nothing the panel could ask for.
  return (
    isOpen && chatId !== null && <DebugPanel chatId={chatId} conversation={conversation.name} />
  )
}
