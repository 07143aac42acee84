import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { ChatInputSkeleton } from "../../../parts/landing/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { ChatThread } from "../../../talk/thread/index.ts"
import { ChatCanva } from "../canvases/lateChatCanva.ts"
import type { ChatTitleButtonProps } from "../header/ChatTitleButton.tsx"
import type { RetentionNoticeProps } from "../header/RetentionNotice.tsx"
import type { TemporaryChatMarkProps } from "../header/TemporaryChatMark.tsx"
import type { UnsentQuestionsProps } from "../new-chat/UnsentQuestions.tsx"
import type { ChatInputPlaceProps } from "./ChatInputPlace.tsx"

/** The editor is large. The page is drawn around its place first. */
export const ChatInputPlace = createLateComponent<ChatInputPlaceProps>(
  async () => (await import("./ChatInputPlace.tsx")).ChatInputPlace,
  ChatInputPlaceholder
)

/** Only a chat that there is has a title, and a menu with what can be done to it. */
export const ChatTitleButton = createLateComponent<ChatTitleButtonProps>(
  async () => (await import("../header/ChatTitleButton.tsx")).ChatTitleButton
)

/** Few chats have an end. */
export const RetentionNotice = createLateComponent<RetentionNoticeProps>(
  async () => (await import("../header/RetentionNotice.tsx")).RetentionNotice
)

/** Few chats are temporary. */
export const TemporaryChatMark = createLateComponent<TemporaryChatMarkProps>(
  async () => (await import("../header/TemporaryChatMark.tsx")).TemporaryChatMark
)

/** Few chats are archived. */
export const ArchivedNotice = createLateComponent(
  async () => (await import("./ArchivedNotice.tsx")).ArchivedNotice
)

/** Few questions are left behind. */
export const UnsentQuestions = createLateComponent<UnsentQuestionsProps>(
  async () => (await import("../new-chat/UnsentQuestions.tsx")).UnsentQuestions
)

/** Brings what a running chat shows, and a new one doesn't. */
export async function preloadConversation(): Promise<void> {
  await Promise.all([ChatThread.preload(), ChatTitleButton.preload(), ChatCanva.preload()])
}

function ChatInputPlaceholder() {
  const { productType } = useChat()
  return <ChatInputSkeleton layout={productType === PRODUCT_TYPES.WORK ? "work" : "two-row"} />
}
