/*
 * Sends one request to several live app server processes at once and settles when each of them has
 * answered or failed. Both reports only choose the connections and the request. A shared helper
 * does the sending and turns a failure into a warning in the log, so a caller can't tell from the
 * returned promise who refused.
 */
import type { AppServerMethod, ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import { AppServerConnectorCatalogRefreshResponseSchema } from "#shared/desktop/agent-runtime/settings.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import type { Logger } from "../../../base/telemetry/index.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"
import type { AppServerConnectionPool } from "../pools/AppServerConnectionPool.ts"

type Processes = Pick<AppServerConnectionPool, "liveProcessConnections">

/** Each process keeps a copy of the connectors' catalogue. Never fails. */
export const reportConnectorsChanged = (pool: Processes, logger: Logger): Promise<void> =>
  tellAll(
    pool.liveProcessConnections(),
    (connection) =>
      connection.requestParsed(
        "connector_catalog/refresh",
        {},
        AppServerConnectorCatalogRefreshResponseSchema
      ),
    "Connector catalog refresh",
    logger
  )

/** One process, that of `saved`, has taken a setting. The others hear of it, too. Never fails. */
export const reportHostSettingChanged = <Method extends AppServerMethod>(
  pool: Processes,
  saved: RpcAppServerConnection,
  method: Method,
  params: ParamsOf<Method>,
  logger: Logger
): Promise<void> =>
  tellAll(
    pool.liveProcessConnections().filter((other) => other.processId() !== saved.processId()),
    (connection) => connection.request(method, params),
    method,
    logger
  )

async function tellAll(
  connections: readonly RpcAppServerConnection[],
  tell: (connection: RpcAppServerConnection) => Promise<unknown>,
  what: string,
  logger: Logger
): Promise<void> {
  await Promise.all(
    connections.map(async (connection) => {
      // The catch belongs to each single connection. Promise.all rejects with the first failure,
      // so without it one refusing process would end the whole report before the others had
      // answered.
      try {
        await tell(connection)
      } catch (error) {
        // The text begins with the method or label given by the report, such as
        // "config/telemetry/update failed: Busy".
        logger.warn(`${what} failed: ${messageOf(error)}`)
      }
    })
  )
}
