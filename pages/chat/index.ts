export { AgentInstructionsField, AgentTrialChat } from "./agent-builder/lateAgentBuilderParts.ts"
export { ChatTitleField } from "./chat-actions/lateChatTitleField.ts"
export { getChatTitle } from "./chat-actions/getChatTitle.ts"
export { useDeleteChat } from "./chat-actions/useDeleteChat.ts"
export { useRenameChat } from "./chat-actions/useRenameChat.ts"
export { useSetChatPermission } from "./chat-actions/useSetChatPermission.ts"
export {
  ChatConversationNotFound,
  ChatConversationRoutePage,
  IncognitoRoutePage,
  WorkConversationRoutePage,
  WorkTemporaryChatRoutePage
} from "./page/lazyRoutePages.ts"
export { useGetChatToolLabel } from "./composer/menus/useGetChatToolLabel.ts"
export { useAddChatToProject, useRemoveChatFromProject } from "./projects/changes/projectOfChat.ts"
export { useCreateProject } from "./projects/changes/useCreateProject.ts"
export { useAskToDeleteProject } from "./projects/changes/useDeleteProject.ts"
export { useUpdateProject } from "./projects/changes/useUpdateProject.ts"
export { WorkProjectIcon } from "./projects/icon/WorkProjectIcon.tsx"
export { ChatProjectRoutePage, WorkProjectRoutePage } from "./projects/lazyProjectPages.ts"
export { ProjectNameField } from "./projects/ProjectNameField.tsx"
export { useProjectDocumentTitle } from "./projects/useProjectDocumentTitle.ts"
export { useChatDocumentTitle } from "./page/useChatDocumentTitle.ts"
export { enabledChatFeaturesRead, startChatFeaturesRead } from "./routes/chatReads.ts"
export { createdChatHistoryState } from "./routes/createdChat.ts"
export { loadChatWorkRoute } from "./routes/loadChatWorkRoute.ts"
export { loadProjectPage } from "./routes/loadProjectPage.ts"
