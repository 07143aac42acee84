/*
 * Derives the connection state of a connector from its computed flags, then from that state its
 * list and whether it is on for a person. toState alone weighs the flags, so a change there moves
 * connectors between lists and also changes which are on by default.
 */
import type { Connector, ConnectorComputedInfo } from "#shared/records/connectors/Connector.ts"

export type ConnectorConnectionState = "connected" | "needs_connection" | "invalid_credentials"
export type ConnectorStatus = "connected" | "needsAttention" | "notConnected"

/** What a person has chosen for one connector. */
interface ConnectorPreference {
  /** Null for no choice of the person's own. */
  readonly isEnabled: boolean | null
}

/** By the connector's id. */
export type ConnectorPreferences = Readonly<Record<string, ConnectorPreference>>

/**
 * Needs an entry for each state, as getConnectorStatus looks up the result of toState here.
 */
const statusOfState = {
  connected: "connected",
  invalid_credentials: "needsAttention",
  needs_connection: "notConnected"
} as const

export const getConnectorConnectionState = ({
  computedInfo
}: Pick<Connector, "computedInfo">): ConnectorConnectionState => toState(computedInfo)

export const getConnectorStatus = (info: ConnectorComputedInfo): ConnectorStatus =>
  statusOfState[toState(info)]

/** One whose credentials stopped working is still the person's, who can connect it again. */
export function isConnectorEnabledForUser(
  connector: Connector,
  preferences: ConnectorPreferences
): boolean {
  // A connector without a stored preference is treated like one whose choice is null.
  return isConnectorOn({
    preference: preferences[connector.id]?.isEnabled ?? null,
    hasConnection: getConnectorConnectionState(connector) !== "needs_connection",
    isAdminBlocked: isAdminBlockedConnector(connector)
  })
}

export const isAdminBlockedConnector = ({ computedInfo }: Connector): boolean =>
  computedInfo.blockedBy === "admin"

/**
 * True for a block by anybody, while only an admin's block overrides the preference in
 * isConnectorOn.
 */
export const isConnectorBlocked = ({ computedInfo }: Connector): boolean =>
  computedInfo.blockedBy !== undefined

function isConnectorOn({
  preference,
  hasConnection,
  isAdminBlocked
}: {
  readonly preference: boolean | null
  readonly hasConnection: boolean
  readonly isAdminBlocked: boolean
}): boolean {
  // With ?? a choice of false stands even where there is a connection; only null falls back on
  // hasConnection.
  return !isAdminBlocked && (preference ?? hasConnection)
}

function toState(info: ConnectorComputedInfo): ConnectorConnectionState {
  // Has to come first: a connector can be marked as connected and still have credentials that
  // fail.
  if (info.hasInvalidCredentials) return "invalid_credentials"
  // One that can be called and needs no sign-in counts as connected though nobody has connected
  // it.
  const isConnected = info.isConnected || (info.canCallConnector && !info.needsAuth)
  return isConnected ? "connected" : "needs_connection"
}
