export {
  changeChatLastItem,
  getChatLastItems,
  prependChatLastItem,
  removeChatLastItem,
  type ChatLast
} from "./cache/chatLast.ts"
export { toListChat } from "./cache/convertChat.ts"
export { addCreatedChatToLists, removeChatFromLists, renameChatInLists } from "./cache/editLists.ts"
export {
  findListChat,
  findProjectListChat,
  isCachedScheduledTaskChat,
  needsChatOriginLookup
} from "./cache/findChat.ts"
export { fitsList, getQueryInput } from "./cache/listFilters.ts"
export {
  editQueries,
  restoreQueriesSnapshot,
  type QueriesSnapshot
} from "./cache/queriesSnapshot.ts"
export { moveChatToProject } from "./cache/moveChatToProject.ts"
export { invalidateSidebarQueries } from "./cache/refreshSidebarQueries.ts"
export { updateProjectChatCache } from "./cache/updateProjectChatCache.ts"
export { chatAppStore, useStore } from "./chatAppStore.ts"
export {
  allChatsQueryParams,
  getPinnedChatQueryParams,
  getProjectChatsQueryInput,
  type ChatHistoryQueryInput,
  type SidePanelChatMode
} from "./chatListInputs.ts"
export { onChatCreated } from "./createdChats.ts"
export { onNewChatStarted, reportNewChatStarted } from "./newChats.ts"
export { moveBeside, type DropPosition } from "./moveBeside.ts"
export { isOptimisticProjectId, makeOptimisticProjectId } from "./optimisticProjectId.ts"
export {
  markUnreadAheadOfServer,
  withChatsMarkedUnreadAheadOfServer,
  type FinishedReply
} from "./unread/finishedReplies.ts"
export { useDesktopUnreadChats } from "./unread/useDesktopUnreadChats.ts"
export { invalidateUnreadProjects, removeUnreadChatFromCache } from "./unread/unreadChatsCache.ts"
export { getProjectIdsForChat } from "./unread/unreadProjects.ts"
