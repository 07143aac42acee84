/*
 * Sets the content of a work chat beside its side panels: references, the place of an MCP app, and
 * web apps. The references provider stands around WorkPanels, so that both the content and the
 * panel at the side are within its context. The chat id comes from the chat context and goes to
 * both.
 */
import type { ReactNode } from "react"
import { useChat } from "../conversation/container/ChatContext.ts"
import { McpAppPanelPlace } from "../mcp-apps/panel/McpAppPanelPlace.tsx"
import { ChatApps } from "../web-apps/lateWebApps.tsx"
import { ReferencesPanel } from "./references/ReferencesPanel.tsx"
import { ReferencesPanelProvider } from "./references/ReferencesPanelContext.tsx"
import { workPanelContributions } from "./workPanelContributions.ts"
import { WorkPanels } from "./WorkPanels.tsx"

export interface WorkChatPanelsProps {
  /**
   * Reaches the provider as isEnabled, and WorkPanels through the spread props.
   */
  readonly enabled: boolean
  readonly children: ReactNode
}

/** What people open beside a work chat. */
export function WorkChatPanels(props: WorkChatPanelsProps) {
  const { chatId } = useChat()
  return (
    <ReferencesPanelProvider isEnabled={props.enabled} chatId={chatId}>
      <WorkPanels
        {...props}
        chatId={chatId}
        contributions={workPanelContributions}
        side={
          <>
            <ReferencesPanel />
            <McpAppPanelPlace />
            <ChatApps />
          </>
        }
      />
    </ReferencesPanelProvider>
  )
}
