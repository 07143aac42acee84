export {
  ChatConversationNotFound,
  ChatConversationRoutePage,
  IncognitoRoutePage,
  WorkConversationRoutePage,
  WorkTemporaryChatRoutePage
} from "./page/lazyRoutePages.ts"

export { useAddChatToProject, useRemoveChatFromProject } from "./projects/changes/projectOfChat.ts"
export { useCreateProject } from "./projects/changes/useCreateProject.ts"
export { ProjectCreateDialogContent } from "./projects/create/ProjectCreateDialogContent.tsx"
export { useAskToDeleteProject } from "./projects/changes/useDeleteProject.ts"
export { useUpdateProject } from "./projects/changes/useUpdateProject.ts"
export { WorkProjectIcon } from "./projects/icon/WorkProjectIcon.tsx"
export { ChatProjectRoutePage, WorkProjectRoutePage } from "./projects/lazyProjectPages.ts"
export { ProjectNameField } from "./projects/ProjectNameField.tsx"
export { useProjectDocumentTitle } from "./projects/useProjectDocumentTitle.ts"
export { useChatDocumentTitle } from "./page/useChatDocumentTitle.ts"

export { readCreatedChatId } from "./routes/createdChat.ts"
export { loadChatWorkRoute } from "./routes/loadChatWorkRoute.ts"
export { loadProjectPage } from "./routes/loadProjectPage.ts"
