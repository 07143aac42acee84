/*
 * Chooses how a credential is renewed: by signing in again, by editing it, or not at all.
 */
import type { ConnectionCredential } from "#shared/records/connectors/Connector.ts"

interface ReconnectActions {
  readonly connectorId: string
  readonly credential: ConnectionCredential
  readonly usesAuthorizationCodeFlow: boolean
  readonly onOAuthReconnect: (connectorId: string, credentialName: string) => void
  readonly onEditCredential: (credential: ConnectionCredential) => void
}

/** How a credential is renewed; undefined for one that only the system's operators can renew. */
export function buildCredentialReconnectHandler({
  connectorId,
  credential,
  usesAuthorizationCodeFlow,
  onOAuthReconnect,
  onEditCredential
}: ReconnectActions): (() => void) | undefined {
  // Asked before the scope, so a System credential still gets a handler when the connector signs
  // in with an authorization code; without that flow it gets undefined.
  if (usesAuthorizationCodeFlow) return () => onOAuthReconnect(connectorId, credential.name)
  if (credential.scope === "System") return undefined
  return () => onEditCredential(credential)
}
