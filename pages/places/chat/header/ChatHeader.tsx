/*
 * Picks what the title bar shows from the state of the current chat: the project and title,
 * notices on how long the chat lasts, and the ways into a temporary chat. The web apps menu and
 * the panel dock stand there in every state.
 */
import { PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { WebAppsMenu } from "../../../talk/web-apps/index.ts"
import { ChatTitleButton, RetentionNotice, TemporaryChatMark } from "../page/latePageParts.tsx"
import { WorkPanelDock } from "../panels/WorkPanelDock.tsx"
import { ListedChatTitle } from "./ListedChatTitle.tsx"
import { ProjectCrumb } from "./ProjectCrumb.tsx"
import { IncognitoButton, WorkModeTemporaryChatButton } from "./temporaryChatButtons.tsx"

/** The chat's part of the window's title bar. */
export function ChatHeader({ isTemporary }: { readonly isTemporary: boolean }) {
  const { chat, chatId, messages, productType } = useChat()
  // Messages count too, so the button for a temporary chat goes with the first message, even while
  // the chat has no id.
  const isNew = chatId === null && messages.length === 0
  const TemporaryChatButton =
    productType === PRODUCT_TYPES.WORK ? WorkModeTemporaryChatButton : IncognitoButton
  // The key gives each chat a fresh title component; otherwise a rename begun in one chat could
  // carry over to the next.
  return (
    <PageHeader>
      {chat?.projectId && <ProjectCrumb projectId={chat.projectId} productType={productType} />}
      {chat && <ChatTitleButton key={chat.id} chat={chat} />}
      {!chat && chatId !== null && <ListedChatTitle chatId={chatId} />}
      {chat?.retentionExpiresAt && <RetentionNotice expiresAt={chat.retentionExpiresAt} />}
      {(isTemporary || chat?.visibility === VISIBILITIES.INCOGNITO) && (
        <TemporaryChatMark productType={productType} />
      )}
      {isNew && !isTemporary && <TemporaryChatButton className="ms-auto" />}
      <WebAppsMenu />
      <WorkPanelDock />
    </PageHeader>
  )
}
