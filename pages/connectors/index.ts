export { ConnectionsLoading } from "./lateConnectionsLoading.ts"
export { ConnectionsLayout } from "./ConnectionsLayout.tsx"
export { loadConnectorDetailPage } from "./detail/loadConnectorDetailPage.ts"
export { loadConnectionsPages } from "./loadConnectionsPages.ts"
export { ConnectorDialog } from "./connect/lateConnectorDialog.ts"
export { persistSelectedIntegrations, readDefaultIntegrations } from "./data/defaultIntegrations.ts"
export { getLocalizedConnectorName } from "./model/connectorTexts.ts"
export { ConnectorRequests } from "./flows/enable-connector/lateConnectorRequests.ts"
export type {
  ConnectorRequestChoices,
  ConnectorRequestsState,
  RequestedConnector
} from "./flows/enable-connector/ConnectorRequests.tsx"
