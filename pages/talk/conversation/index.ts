export {
  type PrepareQuestion,
  ChatConversation,
  type ConversationState,
  type PlaceOfConversation
} from "./ChatConversation.ts"
export { ChatContainer } from "./container/ChatContainer.tsx"
export { useChat, ChatContext, type ChatContextValue } from "./container/ChatContext.ts"
export { ChatProvider } from "./container/ChatProvider.tsx"
export { useChatCanvas } from "./container/chatCopies.ts"
export { getEditDraftName, getNewChatDraftName } from "./container/draftNames.ts"
export { getAnswerSettings } from "./container/getAnswerSettings.ts"
export { ChatRequestError } from "./errors/ChatRequestError.ts"
export { isChatGoneError, isRetryAvailable, isWaitingOnUser } from "./errors/errorKinds.ts"
export { getChatRequestErrorInfo } from "./errors/getChatRequestErrorInfo.ts"
export {
  selectChatRequestErrorDisplay,
  type ChatRequestErrorDisplay
} from "./errors/selectChatRequestError.ts"
export { useRateLimitMessage } from "./errors/useRateLimitMessage.ts"
export { getChatConversation, takePlace } from "./chatConversations.ts"
export { followUnsentChats } from "./outbox/followUnsentChats.ts"
export { useAsideChats } from "./outbox/useAsideChats.ts"
export { useFollowStreamedCanva } from "./message-store/useFollowStreamedCanva.ts"
export { useStopAnswer } from "./useStopAnswer.ts"
export { useWithdrawQuestion } from "./useWithdrawQuestion.ts"
export { convertChatInputToSubmitPayload } from "./sending/convertChatInputToSubmitPayload.ts"
export { useCanvasSaveBeforeSend } from "./sending/useCanvasSaveBeforeSend.ts"
export { getStorageUrlFromBrowserReadUrl } from "./sending/messageFiles.ts"
