export { BotProjectsProvider, useProjectNavigate } from "./client/BotProjectsProvider.tsx"
export type {
  KivetTile,
  MemberKivet,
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
  useProjectInbox,
  useProjects,
  useProjectShortId,
  useSayNotAdded,
  useSearchPeople,
  useViewer,
  type LoadError
} from "./client/useProjects.ts"
export {
  PROJECT_POST_PARAM,
  PROJECT_THREAD_PARAM,
  projectHref,
  projectPostOfHref,
  type ProjectPostRef
} from "./documents/projectHref.ts"
export { useDrive, useDriveFile, useDriveImage } from "./documents/useDrive.ts"
export type { RoomFile } from "./files/roomFiles.ts"
export { previewOf } from "./files/previewOf.ts"
export { useRoomFile, useRoomPost } from "./files/useRoomFile.ts"
export { useSettledValue } from "./files/useSettledValue.ts"
export {
  invitablePeopleOf,
  matchMentionables,
  matchProjectFiles,
  mentionablesOf,
  outsideMentionables,
  type Mentionable
} from "./mentions/mentionables.ts"
export { outsidersOf, peopleByIds } from "./mentions/outsiders.ts"
export { recipientsOf } from "./mentions/recipientsOf.ts"
export { useInvitePeople } from "./mentions/useInvitePeople.ts"
export { useDismissedPosts } from "./reading/useDismissedPosts.ts"
export { useReact, useRoom, useRoomThread } from "./reading/useRoom.ts"
export { sameActor, type ActorRef, type Person } from "./room/actors.ts"
export { newMessageId, type RoomPost } from "./room/posts.ts"
export { projectNameOf } from "./room/projectNameOf.ts"
export { resolveActor, resolveWithMine, type RoomActor } from "./room/resolveActor.ts"
export {
  docToken,
  escapeRoomText,
  isMentionToken,
  mentionToken,
  roomTextToPlain
} from "./room/roomText.ts"
export { ProjectMentionPill, ProjectRowEmoji, ProjectRowName } from "./rows/projectRowParts.tsx"
export { ProjectRows } from "./rows/ProjectRows.tsx"
export { toProjectRowView, type ProjectRowView } from "./rows/projectRowView.ts"
export { projectTitleOf } from "./rows/projectTitleOf.ts"
export { answerWordsOf } from "./text/answerWordsOf.ts"
export { emojiLines } from "./text/emojiLines.ts"
export { projectDocLinks, projectDocPathOfHref } from "./text/projectDocLinks.ts"
export { documentPathOfHref, isRoomHref, mentionOfHref } from "./text/roomLinks.ts"
export { roomTextToMarkdown } from "./text/roomTextToMarkdown.ts"
export { withTitle } from "./text/withTitle.ts"
export { useRoomOutbox } from "./unsent/useRoomOutbox.ts"
