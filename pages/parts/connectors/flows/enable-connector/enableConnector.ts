import type { ConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { getConnectorConnectionState } from "../../model/connectorStatus.ts"
import type { ConnectorsByKey } from "./connectorLookup.ts"

/** Whether the assistant wants a connector connected again that it has used before. */
export type EnableConnectorMode = "connect" | "reconnect"

export type EnableConnectorCardStatus =
  | "canceled"
  | "error"
  | "connected"
  | "skipped"
  | "waiting"
  | "unavailable"
  | "authentication_failed"
  | "reconnection_required"
  | "connection_required"

export interface EnableConnectorCardState {
  readonly isCanceled: boolean
  readonly hasMalformedAnswer: boolean
  readonly isConnected: boolean
  readonly isSkipped: boolean
  readonly isListLoaded: boolean
  readonly authFlow: ConnectorAuthFlow
  readonly hasAuthenticationFailed: boolean
  readonly hasStarted: boolean
  readonly isDialogOpen: boolean
  readonly mode: EnableConnectorMode
}

/** How a connector stands for which the assistant waits. The first that holds says it. */
export function getEnableConnectorCardStatus(
  state: EnableConnectorCardState
): EnableConnectorCardStatus {
  if (state.isCanceled) return "canceled"
  if (state.hasMalformedAnswer) return "error"
  if (state.isConnected) return "connected"
  if (state.isSkipped) return "skipped"
  if (!state.isListLoaded) return "waiting"
  if (state.authFlow === "unsupported") return "unavailable"
  if (state.hasAuthenticationFailed) return "authentication_failed"
  if (state.hasStarted || state.isDialogOpen) return "waiting"
  return state.mode === "reconnect" ? "reconnection_required" : "connection_required"
}

export interface EnableConnectorProgress {
  readonly requestedConnectorIds: readonly string[]
  /** Null while the list loads. */
  readonly connectorById: ConnectorsByKey | null
  /** Of connectors that have been connected since the assistant asked. */
  readonly succeededIds: ReadonlySet<string>
  /** As the assistant has asked for them. */
  readonly skippedIds: ReadonlySet<string>
  readonly mode: EnableConnectorMode
}

export interface EnableConnectorResumeResult {
  readonly connectedConnectorIds: readonly string[]
  readonly deniedConnectorIds: readonly string[]
}

/** What the assistant is told, or null while it has to wait for the user. */
export function getEnableConnectorResumeResult({
  requestedConnectorIds,
  connectorById,
  succeededIds,
  skippedIds,
  mode
}: EnableConnectorProgress): EnableConnectorResumeResult | null {
  if (!connectorById) return null
  const connectedConnectorIds: string[] = []
  const deniedConnectorIds: string[] = []
  for (const id of requestedConnectorIds) {
    const connector = connectorById.get(id)
    const hasSucceeded = connector !== undefined && succeededIds.has(connector.id)
    if (connector && resolveConnectorConnectedState({ connector, hasSucceeded, mode })) {
      connectedConnectorIds.push(id)
    } else if (!connector || skippedIds.has(id)) deniedConnectorIds.push(id)
    else return null
  }
  return { connectedConnectorIds, deniedConnectorIds }
}

/** One that shall be connected again counts only once that has been done. */
export const resolveConnectorConnectedState = ({
  connector,
  hasSucceeded,
  mode
}: {
  readonly connector: Connector
  readonly hasSucceeded: boolean
  readonly mode: EnableConnectorMode
}): boolean =>
  hasSucceeded || (mode === "connect" && getConnectorConnectionState(connector) === "connected")
