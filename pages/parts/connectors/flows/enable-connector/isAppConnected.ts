import type { Connector } from "#shared/records/connectors/Connector.ts"
import { getConnectorConnectionState } from "../../model/connectorStatus.ts"
import { buildConnectorByIdWithRequestedAliases } from "./connectorLookup.ts"

/** Whether the user is connected to what a bot or an answer has asked for by this name. */
export function isAppConnected(connectors: readonly Connector[], requestedId: string): boolean {
  const connector = buildConnectorByIdWithRequestedAliases({
    connectors,
    requestedConnectorIds: [requestedId]
  }).get(requestedId)
  return connector !== undefined && getConnectorConnectionState(connector) === "connected"
}
