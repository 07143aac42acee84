export const connectorEvents = {
  /** `connector_id`, `connection_state` and more of how the connector stands. */
  CONNECTOR_VIEWED: "connector.viewed",
  // Each with the connector's `integrationId` and `integrationName`.
  INTEGRATIONS_CONNECT: "integrations.connect",
  INTEGRATIONS_RECONNECT: "integrations.reconnect",
  /** With the `source` of the press. */
  OSKA_GITHUB_SSO_RECONNECT_CLICKED: "oska.github_sso.reconnect_clicked"
} as const

/** Goes with what people do on a connector's own page, as `metadata`. */
export const CONNECTOR_EVENT_METADATA = { source: "connector" } as const
