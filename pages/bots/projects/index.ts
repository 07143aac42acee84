export { BotProjectsProvider, useProjectNavigate } from "./client/BotProjectsProvider.tsx"
export type {
  Project,
  ProjectAnswer,
  ProjectInboxItem,
  ProjectMember,
  ProjectNotice
} from "./client/Project.ts"
export type { NewProject, ProjectsClient } from "./client/createBffProjectsClient.ts"
export {
  ProjectsClientProvider,
  useOnWriteFailed,
  useProjectsClient
} from "./client/ProjectsClientProvider.tsx"
export { PROJECTS_QUERY_ROOT, projectsKeys } from "./client/projectsKeys.ts"
export {
  useAllProjectsInbox,
  useLiveScreen,
  useMarkNoticeSeen,
  useMarkRead,
  useMyKivets,
  useNeedsKivetPick,
  useNotices,
  useProject,
  useProjects,
  useProjectShortId,
  useSayNotAdded,
  useSearchPeople,
  useViewer,
  type LoadError
} from "./client/useProjects.ts"
export { projectHref, toFileNameParts } from "./documents/paths.ts"
export { useDrive } from "./documents/useDrive.ts"
export { previewOf } from "./files/previewOf.ts"
export { useSettledValue } from "./files/useSettledValue.ts"
export type { ActorRef, Person } from "./room/actors.ts"
export { newMessageId } from "./room/posts.ts"
export { projectNameOf } from "./room/projectNameOf.ts"
export { escapeRoomText, mentionToken } from "./room/roomText.ts"
export { ProjectMentionPill, ProjectRowEmoji, ProjectRowName } from "./rows/projectRowParts.tsx"
export { ProjectRows } from "./rows/ProjectRows.tsx"
export { toProjectRowView, type ProjectRowView } from "./rows/projectRowView.ts"
export { projectTitleOf } from "./rows/projectTitleOf.ts"
