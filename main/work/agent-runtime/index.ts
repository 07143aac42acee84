export { AppServerUnknownCallbackError, respondToCallback } from "./asks/respondToCallback.ts"
export { SessionCatalogue } from "./catalogue/SessionCatalogue.ts"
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
export {
  AppServerConnectionPool,
  type AppServerLease,
  type AppServerPoolOptions
} from "./pools/AppServerConnectionPool.ts"
export { setOskaAppServerUnlimitedSessionsByDefaultUnsafe } from "./pools/MultiplexedAppServerProcessPool.ts"
export { waitAtMost } from "./waitAtMost.ts"
export { killAppServerTreesSync } from "./transport/liveAppServers.ts"
export { readRuntimeCommand, type RuntimeCommand } from "./transport/readRuntimeCommand.ts"
export {
  AppServerSummaryRefusedError,
  AttachedAppServerSession
} from "./sessions/AttachedAppServerSession.ts"
export { AttachedSessionManager } from "./sessions/AttachedSessionManager.ts"
export { AppServerCodeInputError } from "./sessions/SessionTurns.ts"
