/**
 * Lists the error codes of connectors and of MCP server verification as constant objects, each
 * with a type of the same name that is the union of its values. Two values, "server_unreachable"
 * and "oauth_client_registration_failed", stand in both lists, so the text alone does not tell
 * which list a code came from.
 */
export const ConnectorErrorCode = {
  ConnectorsCountLimitReached: "connectors_count_limit_reached",
  CredentialsRejected: "credentials_rejected",
  OauthClientRegistrationFailed: "oauth_client_registration_failed",
  ServerUnreachable: "server_unreachable",
  CustomConnectorsDisabled: "custom_connectors_disabled",
  ConnectorInAnotherWorkspace: "connector_in_another_workspace",
  ConnectionInAnotherWorkspace: "connection_in_another_workspace",
  SharedConnectorUrlsLocked: "shared_connector_urls_locked"
} as const

/**
 * Follows the object above: `as const` keeps each value a literal, so a new entry widens this
 * union by itself.
 */
export type ConnectorErrorCode = (typeof ConnectorErrorCode)[keyof typeof ConnectorErrorCode]

/** Why an MCP server could not be verified. */
export const MCPVerificationErrorCode = {
  ServerUnreachable: "server_unreachable",
  McpInitializationFailed: "mcp_initialization_failed",
  UnexpectedHttpStatus: "unexpected_http_status",
  HttpAuthFailed: "http_auth_failed",
  OauthMetadataNotFound: "oauth_metadata_not_found",
  OauthMetadataFetchFailed: "oauth_metadata_fetch_failed",
  OauthNoAuthServers: "oauth_no_auth_servers",
  OauthClientRegistrationFailed: "oauth_client_registration_failed",
  OauthMissingCredentials: "oauth_missing_credentials",
  OauthInsecureEndpoint: "oauth_insecure_endpoint",
  OauthServerNotProtected: "oauth_server_not_protected",
  Unknown: "unknown"
} as const

export type MCPVerificationErrorCode =
  (typeof MCPVerificationErrorCode)[keyof typeof MCPVerificationErrorCode]
