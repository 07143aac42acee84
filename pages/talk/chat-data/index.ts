export {
  enabledChatFeaturesRead,
  chatPrivateContextRead,
  chatMessagesRead,
  pagedChatMessagesRead,
  projectRead,
  chatRead,
  startChatFeaturesRead
} from "./chatReads.ts"
export {
  markPluginProposalValidated,
  markSkillProposalValidated,
  type ProposalTarget
} from "./message-store/markProposalValidated.ts"
export {
  updateStoreMessage,
  upsertStoreMessage,
  activateStoreMessage
} from "./message-store/storeMessages.ts"
export type { ChatMessagesCache } from "./messages-cache/ChatMessagesCache.ts"
export {
  getChatMessagesCache,
  useIsChatMessagesPaged,
  useChatMessagesCache,
  type MessagesCacheUtils,
  isPaged
} from "./messages-cache/getChatMessagesCache.ts"
export { flattenChatMessagesPages, chatMessagesBeforeTurn } from "./messages-cache/messagesPages.ts"
export { storeLoadedMessageContent } from "./messages-cache/storeLoadedMessageContent.ts"
export { useCanvaVersions } from "./useCanvaVersions.ts"
