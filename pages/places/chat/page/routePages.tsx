/*
 * Gives each chat route a component without props, by fixing the product type and whether the chat
 * is temporary.
 */
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import { ChatPage } from "./ChatPage.tsx"

export const ChatConversationRoutePage = () => <ChatPage productType={PRODUCT_TYPES.CHAT} />
export const WorkConversationRoutePage = () => <ChatPage productType={PRODUCT_TYPES.WORK} />

export const IncognitoRoutePage = () => <TemporaryChatRoute productType={PRODUCT_TYPES.CHAT} />
export const WorkTemporaryChatRoutePage = () => (
  <TemporaryChatRoute productType={PRODUCT_TYPES.WORK} />
)

/**
 * It may stand below its users, since they read it only when they render.
 */
const TemporaryChatRoute = ({ productType }: { readonly productType: ProductType }) => (
  <ChatPage isTemporary productType={productType} />
)
