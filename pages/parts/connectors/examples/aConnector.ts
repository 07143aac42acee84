/*
 * Builds a complete connector from the few fields an example cares about. The id follows the name
 * unless given, so { name: "mail" } also gets the id "mail". Computed flags are a separate
 * argument, merged one by one over the defaults.
 */
import type { Connector, ConnectorComputedInfo } from "#shared/records/connectors/Connector.ts"

const info: ConnectorComputedInfo = {
  canCallConnector: false,
  isConnected: false,
  needsAuth: true,
  hasInvalidCredentials: false,
  hasAuthLink: false,
  hasCredentials: false,
  hasEmptyAuth: false,
  isHTTPAuth: true,
  isCustomConnector: false,
  isMCPConnector: false,
  isIndexableConnector: false,
  isFeaturedConnector: false,
  canReconnect: false,
  adminToolConfigurations: []
}

/**
 * Meant for the second argument of aConnector; isConnected stays false unless it is set as well.
 */
export const ready: Partial<ConnectorComputedInfo> = { canCallConnector: true, needsAuth: false }

/** One that nobody has connected yet, unless the fields say otherwise. */
export const aConnector = (
  { name = "harbour_mail", id = name, ...fields }: Partial<Omit<Connector, "computedInfo">> = {},
  computedInfo: Partial<ConnectorComputedInfo> = {}
): Connector => ({
  id,
  name,
  visibility: "ORG",
  creator_id: null,
  supported_auth_methods: [{ method_type: "bearer" }],
  connection_credentials: [],
  ...fields,
  computedInfo: { ...info, ...computedInfo }
})
