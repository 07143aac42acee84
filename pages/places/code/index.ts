export {
  CodeHomeRoutePage,
  HandoffRoutePage,
  InboxRoutePage,
  LateCodeLayoutFrame,
  ProjectRoutePage,
  SelfReviewRoutePage,
  SessionRoutePage
} from "./lazyCodePages.ts"
export { ProjectIcon as CodeProjectIcon } from "./project-avatars/ProjectIcon.tsx"
export { useListProjects } from "./project-data/projectReads.ts"
export { useCanUseSporle } from "./self-review/useCanUseSporle.ts"
export { openSessionPage } from "./session-lists/actions/openSessionPages.ts"
export {
  useSessionActions,
  useSessionChanges,
  type SessionActions
} from "./session-lists/actions/useSessionActions.tsx"
export { useFollowSessionLists } from "./session-lists/lists/useFollowSessionLists.ts"
export { useListedSessionsStore } from "./session-lists/lists/useListedSessions.ts"
export { useListSessions } from "./session-lists/lists/useListSessions.ts"
export {
  usePinnedSessions,
  usePinnedTrees,
  useSessionsOutsidePinnedTrees
} from "./session-lists/lists/usePinnedTrees.ts"
export { useProjectFold } from "./session-lists/lists/useProjectFold.ts"
export { getSessionHref } from "./session-lists/recent/getSessionHref.ts"
export {
  useCodeSessions,
  useRecentCodeSessions,
  type RecentCodeSession
} from "./session-lists/recent/recentCodeSessions.ts"
export { RecentVisitsProvider } from "./session-lists/recent/RecentVisitsProvider.tsx"
export {
  getArtifactHref,
  CODE_OPEN_ARTIFACT_QUERY_PARAM,
  CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM
} from "./session-lists/results/getArtifactHref.ts"
export { sessionTreePullRequests } from "./session-lists/results/pullRequests.ts"
export {
  useCachedSessionArtifacts,
  useLoadSessionsArtifacts,
  useStartedSessionsArtifacts
} from "./session-lists/results/useSessionArtifacts.ts"
export { canChangeSession } from "./session-lists/rows/canChangeSession.ts"
export {
  getSessionRowIndicator,
  type SessionRowIndicator
} from "./session-lists/rows/getSessionRowIndicator.ts"
export { useIsSessionHeldUnseen } from "./session-lists/rows/heldUnseen.ts"
export {
  getPlacementKind,
  PlacementIcon,
  placementOf
} from "./session-lists/rows/PlacementIcon.tsx"
export { SessionMenuItems } from "./session-lists/rows/SessionMenuItems.tsx"
export { getProjectDragType, putSessionInDrag } from "./session-lists/rows/sessionMoves.ts"
export { getResolvedSessionStatus } from "./session-lists/rows/sessionStatus.ts"
export { SessionStatusIcon } from "./session-lists/rows/SessionStatusIcon.tsx"
export { getSessionTitle, useSessionTitleFallbacks } from "./session-lists/rows/sessionTitles.ts"
export { useIsUnseenEnabled, useSeeOpenSession } from "./session-lists/rows/useSeeOpenSession.ts"
export {
  groupStartedSessionRows,
  orderStartedSessionsUnderStarters,
  type StartedSessionGroup,
  type StartedSessionRow
} from "./session-lists/trees/startedSessionRows.ts"
export { useSessionTreeFold, useSessionTreeFoldResets } from "./session-lists/trees/treeFolds.ts"
export { useHasCodeFeature } from "./session-lists/useHasCodeFeature.ts"
