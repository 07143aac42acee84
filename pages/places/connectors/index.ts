export { ConnectionsLoading, ConnectorLoading } from "./lateConnectionsLoading.ts"
export { ConnectionsLayout } from "./ConnectionsLayout.tsx"
export { loadConnectorDetailPage } from "./detail/loadConnectorDetailPage.ts"
export { loadConnectionsPages } from "./loadConnectionsPages.ts"
