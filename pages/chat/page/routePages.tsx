/*
 * Gives four routes the same page, by product type and temporary or not. lazyRoutePages.ts finds
 * them by export name, so the names must match.
 */
import { PRODUCT_TYPES } from "#shared/chat/index.ts"
import { ChatPage } from "./ChatPage.tsx"

export const ChatConversationRoutePage = () => <ChatPage productType={PRODUCT_TYPES.CHAT} />
export const WorkConversationRoutePage = () => <ChatPage productType={PRODUCT_TYPES.WORK} />

export const IncognitoRoutePage = () => <ChatPage isTemporary productType={PRODUCT_TYPES.CHAT} />
export const WorkTemporaryChatRoutePage = () => (
  <ChatPage isTemporary productType={PRODUCT_TYPES.WORK} />
)
