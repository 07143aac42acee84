export { invalidateLoopSession } from "./actions/invalidateLoopSession.ts"
export { useSessionChanges, useSessionActions } from "./actions/useSessionActions.tsx"
export { useMarkNotificationsListened } from "./lists/notificationsListened.ts"
export { useFollowSessionLists } from "./lists/useFollowSessionLists.ts"
export { useListSessions } from "./lists/useListSessions.ts"
export { useActiveChildSessions, useListedSessionsStore } from "./lists/useListedSessions.ts"
export {
  useSessionsOutsidePinnedTrees,
  usePinnedSessions,
  usePinnedTrees
} from "./lists/usePinnedTrees.ts"
export { useProjectFold } from "./lists/useProjectFold.ts"
export { RecentVisitsProvider } from "./recent/RecentVisitsProvider.tsx"
export { getSessionHome } from "./recent/getSessionHome.ts"
export { getSessionHref } from "./recent/getSessionHref.ts"
export {
  useCodeSessions,
  useRecentCodeSessions,
  type RecentCodeSession
} from "./recent/recentCodeSessions.ts"
export {
  CODE_OPEN_ARTIFACT_QUERY_PARAM,
  CODE_OPEN_ARTIFACT_TARGET_QUERY_PARAM,
  getArtifactHref
} from "./results/getArtifactHref.ts"
export {
  getFallbackTitle,
  PullRequestArtifactDetail
} from "./results/PullRequestArtifactDetail.tsx"
export {
  getPullRequestStatusSummary,
  sortByPullRequestLead,
  usePullRequestStatusText,
  type PullRequestLifecycle,
  type PullRequestStatusSummary
} from "./results/pullRequestStatus.ts"
export { isRenderableArtifact, sessionTreePullRequests } from "./results/pullRequests.ts"
export {
  useLoadSessionsArtifacts,
  useStartedSessionsArtifacts,
  useCachedSessionArtifacts
} from "./results/useSessionArtifacts.ts"
export { getPlacementKind, PlacementIcon, placementOf } from "./rows/PlacementIcon.tsx"
export { SessionMenuItems } from "./rows/SessionMenuItems.tsx"
export { SessionStatusIcon } from "./rows/SessionStatusIcon.tsx"
export { SessionToolbarActions } from "./rows/SessionToolbarActions.tsx"
export { canChangeSession } from "./rows/canChangeSession.ts"
export { getSessionRowIndicator, type SessionRowIndicator } from "./rows/getSessionRowIndicator.ts"
export { useIsSessionHeldUnseen } from "./rows/heldUnseen.ts"
export { putSessionInDrag, getProjectDragType } from "./rows/sessionMoves.ts"
export {
  type SessionReadOnlyState,
  canForkSession,
  sessionReadOnlyState
} from "./rows/sessionReadOnlyState.ts"
export { getResolvedSessionStatus, type SessionStatus } from "./rows/sessionStatus.ts"
export { getSessionTitle, useSessionTitleFallbacks } from "./rows/sessionTitles.ts"
export { useSeeOpenSession, useIsUnseenEnabled } from "./rows/useSeeOpenSession.ts"
export {
  type StartedSessionRow,
  groupStartedSessionRows,
  orderStartedSessionsUnderStarters,
  type StartedSessionGroup
} from "./trees/startedSessionRows.ts"
export { useSessionTreeFold, useSessionTreeFoldResets } from "./trees/treeFolds.ts"
export { useHasCodeFeature } from "./useHasCodeFeature.ts"
