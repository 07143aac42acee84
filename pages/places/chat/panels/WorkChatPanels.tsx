/*
 * Collects what can stand beside a work conversation and hands it to WorkPanels, together with the
 * contributions for the dock. The state of the chat decides which parts are mounted, and an app
 * setting decides whether links into the knowledge base can open. The references provider encloses
 * both the conversation and the side, so both can reach it.
 */
import type { ReactNode } from "react"
import { desktopApi } from "../../../base/desktop-api/index.ts"
import { KnowledgeBaseLinkAccessProvider } from "../../../parts/markdown/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { ChatDebugPanel } from "../../../talk/debug-panel/index.ts"
import { KnowledgeBasePanel } from "../../../talk/knowledge/index.ts"
import { McpAppPanelPlace } from "../../../talk/live-apps/index.ts"
import { ReferencesPanel, ReferencesPanelProvider } from "../../../talk/message-parts/index.ts"
import { ChatApps } from "../../../talk/web-apps/index.ts"
import { ChatCanva } from "../canvases/lateChatCanva.ts"
import { workPanelContributions } from "./workPanelContributions.ts"
import { WorkPanels } from "./WorkPanels.tsx"

export interface WorkChatPanelsProps {
  readonly enabled: boolean
  readonly children: ReactNode
}

/** What people open beside a work chat. */
export function WorkChatPanels({ children, ...props }: WorkChatPanelsProps) {
  const canOpenKnowledge = useAppSetting("knowledgeBaseEnabled").value
  const { chatId, conversation, messages } = useChat()
  // The side is a fragment and therefore always truthy: WorkPanels lays out room beside the
  // conversation even while no part shows anything. The conversation's name serves as the id that
  // must outlast the step from a new chat to a saved one.
  return (
    <ReferencesPanelProvider isEnabled={props.enabled} chatId={chatId}>
      <WorkPanels
        {...props}
        chatId={chatId}
        conversationId={conversation.name}
        contributions={workPanelContributions}
        hasModules={desktopApi !== null}
        side={
          <>
            {(chatId !== null || messages.length > 0) && <ChatCanva />}
            <ReferencesPanel KnowledgeBasePanel={KnowledgeBasePanel} />
            <McpAppPanelPlace />
            <ChatApps />
            {chatId !== null && <ChatDebugPanel />}
          </>
        }
      >
        <KnowledgeBaseLinkAccessProvider canOpen={canOpenKnowledge}>
          {children}
        </KnowledgeBaseLinkAccessProvider>
      </WorkPanels>
    </ReferencesPanelProvider>
  )
}
