import { useMcpAppControllerState } from "../controller/McpAppControllerProvider.tsx"

/** Whether an app stands beside the chat, or is about to. */
export function useIsMcpAppPanelRequested(): boolean {
  const { activeMcpAppInCurrentContext: active, incomingMcpAppInCurrentContext: incoming } =
    useMcpAppControllerState()
  return [active, incoming].some((part) => part?.context.surface === "chat")
}
