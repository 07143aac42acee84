export { SectionHeader } from "./add-connector/SectionHeader.tsx"
export { useAppConnections } from "./app-connections/AppConnections.tsx"
export type { AppConnection } from "./app-connections/appConnection.ts"
export { getConnectUrl, UserAppConnections } from "./app-connections/UserAppConnections.tsx"
export { CredentialInput } from "./connect/CredentialInput.tsx"
export { SecretInput } from "./connect/SecretInput.tsx"
export { ConnectorDialog } from "./connect/lateConnectorDialog.ts"
export { useConnect } from "./connect/useConnect.ts"
export { useCredentialSaveErrorToast } from "./connect/useCredentialSaveErrorToast.ts"
export {
  useCreateCredential,
  useUpdateCredential,
  useDeleteCredential,
  useDisconnect,
  useAddStoreIntegration,
  useStartOAuth
} from "./data/connectionMutations.ts"
export {
  connectorPreferencesRead,
  connectorsRead,
  storeIntegrationsRead,
  connectorRead,
  invalidateConnector,
  invalidateConnectorLists
} from "./data/connectorReads.ts"
export {
  persistSelectedIntegrations,
  readDefaultIntegrations,
  addDefaultIntegration
} from "./data/defaultIntegrations.ts"
export { useIsConnectorNameTaken } from "./data/useIsConnectorNameTaken.ts"
export { useUpdatePreferences } from "./data/useUpdatePreferences.ts"
export { buildConnectorStartChatRoute } from "./flows/buildConnectorStartChatRoute.ts"
export { CONNECTION_CHECK_SEARCH_PARAM } from "./flows/connectorRedirects.ts"
export { dropConnectorSignIn, useConnectorSignInState } from "./flows/connectorSignIns.ts"
export type {
  ConnectorRequestChoices,
  ConnectorRequestsState,
  RequestedConnector
} from "./flows/enable-connector/ConnectorRequests.tsx"
export { ConnectorRequests } from "./flows/enable-connector/lateConnectorRequests.ts"
export { isAppConnected } from "./flows/enable-connector/isAppConnected.ts"
export { isToolExcludedByAdmin } from "./flows/isToolExcludedByAdmin.ts"
export { reportConnectorMutations } from "./flows/reportConnectorMutations.ts"
export { useConnectorOAuthRedirect } from "./flows/useConnectorOAuthRedirect.ts"
export { useConnectorSignIn } from "./flows/useConnectorSignIn.ts"
export { ConnectorIcon, ProviderLogoIcon, GenericConnectorIcon } from "./icons/ConnectorIcon.tsx"
export { connectorLogo, hrefLogo } from "./icons/providerLogos.ts"
export { canDeleteConnector } from "./model/canDeleteConnector.ts"
export { toChatIntegrationInfo, type ChatIntegrationInfo } from "./model/chatIntegrationInfo.ts"
export { getConnectionFields } from "./model/connectionFields.ts"
export {
  type ConnectorCategory,
  CATEGORY_ORDER,
  POPULAR_CATEGORY,
  getConnectorCategories,
  getAvailableConnectorCategories,
  type TemplatesById
} from "./model/connectorCategories.ts"
export {
  ConnectorSortKey,
  matchesConnectorSearch,
  filterUnifiedConnectors,
  categorizeConnectors,
  isConnectorsOverviewView,
  type ConnectorsOverviewView,
  partitionUnifiedConnectors,
  sortConnectors,
  sortIntegrations
} from "./model/connectorLists.ts"
export { connectorTitle } from "./model/connectorTitle.ts"
export {
  getConnectorStatus,
  getConnectorConnectionState,
  isAdminBlockedConnector,
  isConnectorBlocked,
  isConnectorEnabledForUser,
  type ConnectorStatus
} from "./model/connectorStatus.ts"
export {
  getLocalizedConnectorName,
  getLocalizedConnectorDescription
} from "./model/connectorTexts.ts"
export { getSharingScope, toAuthCredentialValue } from "./model/credentialFields.ts"
export { slugifyCredentialName, buildDefaultCredential } from "./model/credentialNames.ts"
export { isBuiltinConnectorName } from "./model/isBuiltinConnectorName.ts"
