/*
 * Turns a stored connector into the record that callers get, with the connection flags worked out
 * afresh on each call. The sign-in flags follow from the supported methods, and the connection
 * flags from the one credential that credentialInUse picks. withConnector picks by the same
 * function, so the state shown here is that of the credential that a call would use.
 */
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { ConnectionCredential, Connector } from "#shared/records/connectors/Connector.ts"
import type { KnownConnector, KnownCredential } from "./ConnectorStore.ts"

/** What the service tells of a connector: everything but its secrets. */
export function describeConnector(connector: KnownConnector, isSwitchedOff: boolean): Connector {
  const { id, name, title, description, server, templateRef, visibility, credentials, creatorId } =
    connector
  // The answer gets a copy, so a change to its list doesn't reach the stored connector.
  const authMethods = [...connector.authMethods]
  const flow = getConnectorAuthFlow(authMethods)
  const credential = credentialInUse(connector)
  // A refused credential is still there, but doesn't connect: a single refused default gives
  // needsAuth and hasInvalidCredentials true and canCallConnector false.
  const isConnected = credential !== undefined && !credential.isRefused
  return {
    id,
    name,
    ...(title !== undefined && { title }),
    ...(description !== undefined && { description }),
    ...(templateRef !== undefined && { template_ref: templateRef }),
    visibility,
    creator_id: visibility === "GLOBAL" ? null : creatorId,
    created_at: connector.createdAt,
    modified_at: connector.modifiedAt,
    supported_auth_methods: authMethods,
    connection_credentials: credentials.map(describeCredential),
    computedInfo: {
      canCallConnector: isConnected,
      isConnected,
      needsAuth: !isConnected,
      hasInvalidCredentials: credential?.isRefused ?? false,
      hasAuthLink: flow === "oauth",
      hasCredentials: credentials.length > 0,
      hasEmptyAuth: flow === "no_auth",
      isHTTPAuth: flow === "credentials_setup",
      isCustomConnector: server !== null && templateRef === undefined,
      isMCPConnector: server !== null,
      isIndexableConnector: false,
      isFeaturedConnector: false,
      canReconnect: credentials.length > 0 && flow !== "no_auth",
      ...(isSwitchedOff && { blockedBy: "user" }),
      adminToolConfigurations: []
    }
  }
}

export const describeCredential = ({
  name,
  title,
  type,
  scope,
  isOwn,
  isDefault,
  isRefused,
  checkedAt
}: KnownCredential): ConnectionCredential => ({
  name,
  title,
  scope,
  is_own: isOwn,
  authentication_type: type,
  is_default: isDefault,
  is_refused: isRefused,
  ...(checkedAt !== undefined && { checked_at: checkedAt })
})

/** One that still opens the server, if there is any. */
export function credentialInUse({ credentials }: KnownConnector): KnownCredential | undefined {
  const defaults = credentials.filter(({ isDefault }) => isDefault)
  // The refused one is the last resort, so that callers can tell a refusal from no connection.
  // Defaults A (refused) and B give B, A alone gives A, and credentials without a default give
  // undefined.
  return defaults.find(({ isRefused }) => !isRefused) ?? defaults[0]
}
