export { ChatTitleField } from "./chat-actions/lateChatTitleField.ts"
export { getChatTitle } from "./chat-actions/getChatTitle.ts"
export { useDeleteChat } from "./chat-actions/useDeleteChat.ts"
export { useRenameChat } from "./chat-actions/useRenameChat.ts"
export {
  ChatConversationNotFound,
  ChatConversationRoutePage,
  IncognitoRoutePage,
  WorkConversationRoutePage,
  WorkTemporaryChatRoutePage
} from "./page/lazyRoutePages.ts"
export { useChatDocumentTitle } from "./page/useChatDocumentTitle.ts"
export { enabledChatFeaturesRead, startChatFeaturesRead } from "./routes/chatReads.ts"
export { createdChatHistoryState } from "./routes/createdChat.ts"
export { loadChatWorkRoute } from "./routes/loadChatWorkRoute.ts"
export { loadProjectPage } from "./routes/loadProjectPage.ts"
