export { callbackChunk } from "./asks/callbackChunk.ts"
export { callbackOutputForKind } from "./asks/callbackOutputForKind.ts"
export { pendingAskOutcome } from "./asks/pendingAskOutcome.ts"
export { AppServerUnknownCallbackError, respondToCallback } from "./asks/respondToCallback.ts"
export { readLatestAttachedState } from "./catalogue/latestState.ts"
export { mostSpecificProjectId } from "./catalogue/mostSpecificProjectId.ts"
export {
  InvalidPaginationCursorError,
  paginate,
  paginateNewest,
  type Page
} from "./catalogue/pagination.ts"
export { readSessionLog } from "./catalogue/readSessionLog.ts"
export {
  SessionCatalogue,
  type LocalSession,
  type ProjectStamps
} from "./catalogue/SessionCatalogue.ts"
export { withLeaseUpdates } from "./catalogue/withLeaseUpdates.ts"
export type { AttachedChildSession } from "./child-sessions/AttachedChildSession.ts"
export { AccountCredentials, makeAccountCredentials } from "./connection/AccountCredentials.ts"
export { AppServerConnectionError, AppServerResponseError } from "./connection/failures.ts"
export {
  RpcAppServerConnection,
  type AppServerNotification
} from "./connection/RpcAppServerConnection.ts"
export { startAppServerConnection } from "./connection/startAppServerConnection.ts"
export type {
  AppServerStartOptions,
  ClientToolExecutor,
  CredentialBroker
} from "./connection/startOptions.ts"
export { reportConnectorsChanged, reportHostSettingChanged } from "./hub/changeReports.ts"
export { NotificationHub, type NotificationInput } from "./hub/NotificationHub.ts"
export { queueItemFromAppServer } from "./input/queueItemFromAppServer.ts"
export type { TurnAttachment, TurnContentPart } from "./input/TurnContent.ts"
export { turnInputToAppServer, type TurnInput } from "./input/turnInputToAppServer.ts"
export { KeyedQueue } from "./KeyedQueue.ts"
export {
  messageResourcesFromAppServerState,
  messageResourcesMissingFrom
} from "./messages/messageResources.ts"
export { messagesFromAppServerState } from "./messages/messagesFromAppServerState.ts"
export {
  AppServerConnectionPool,
  type AppServerLease,
  type AppServerPoolOptions
} from "./pools/AppServerConnectionPool.ts"
export { fromFirstLiveProcess, oneOpenPerProcess } from "./pools/fromFirstLiveProcess.ts"
export { setOskaAppServerUnlimitedSessionsByDefaultUnsafe } from "./pools/MultiplexedAppServerProcessPool.ts"
export type { SessionPatches } from "./publishing/sessionStatePatches.ts"
export { backgroundProcessOutputFromAppServer } from "./records/backgroundProcessOutputFromAppServer.ts"
export { isoTime } from "./records/isoTime.ts"
export { modelCatalogueFromAppServerConfig } from "./records/modelCatalogueFromAppServerConfig.ts"
export { countByState, resumeStatus } from "./records/resumeReport.ts"
export { sessionArtifactFromAppServer } from "./records/sessionArtifactFromAppServer.ts"
export {
  codeSessionIdOf,
  sessionFromAppServerState,
  sessionFromStoredSession
} from "./records/sessionFromAppServerState.ts"
export { skillListFromAppServer } from "./records/skillListFromAppServer.ts"
export { subagentSessionFromSummary } from "./records/subagentSessions.ts"
export { subscriptionFromAppServer } from "./records/subscriptionFromAppServer.ts"
export type { AppServerPublicState } from "./replica/ReplicaState.ts"
export { stampedProjectId } from "./replica/stampedProjectId.ts"
export {
  AppServerSummaryRefusedError,
  AttachedAppServerSession
} from "./sessions/AttachedAppServerSession.ts"
export { AttachedSessionManager, type OpenTrigger } from "./sessions/AttachedSessionManager.ts"
export { AppServerCodeInputError, TurnRunningError } from "./sessions/SessionTurns.ts"
export { readRuntimeCommand, type RuntimeCommand } from "./transport/readRuntimeCommand.ts"
