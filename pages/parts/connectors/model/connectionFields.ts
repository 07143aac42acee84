/*
 * Works out which inputs a person fills in to connect, from the auth methods of a connector. Each
 * method is turned into its fields and the first list that isn't empty wins, so the order of the
 * methods matters.
 */
import { getClientAuthentication } from "#shared/records/connectors/authFlow.ts"
import type { AuthMethod } from "#shared/records/connectors/Connector.ts"
import { AUTHORIZATION_HEADER_NAME } from "#shared/records/connectors/credentialFields.ts"
import { getClientAuthenticationFields, type CredentialField } from "./credentialFields.ts"

/**
 * Spread first in each field, so that what follows can override it, as isSecret does in the token.
 */
const plain = { value: "", isSecret: false, multiline: false } as const

const token: CredentialField = {
  ...plain,
  id: "bearer",
  key: "token",
  kind: "bearer_token",
  label: "Token",
  isSecret: true
}

const clientId: CredentialField = {
  ...plain,
  id: "oauth:client_id",
  key: "client_id",
  kind: "oauth_client_id",
  label: "Client ID"
}

/** What has to be typed to connect: what the first method asks for that asks for anything. */
export const getConnectionFields = (
  authMethods: readonly AuthMethod[]
): readonly CredentialField[] => authMethods.map(fieldsOf).find(({ length }) => length > 0) ?? []

function fieldsOf(method: AuthMethod): readonly CredentialField[] {
  const { method_type, grant_type, headers = [] } = method
  if (method_type === "oauth2") {
    // No fields here means that getConnectionFields goes on to the next method.
    if (grant_type !== "client_credentials") return []
    const proof = getClientAuthenticationFields(getClientAuthentication(method))
    // A client ID is asked for only together with its proof; without one the method asks for
    // nothing.
    return proof.length > 0 ? [clientId, ...proof] : []
  }
  // A bearer method has the token field already, so a required authorization header isn't asked
  // for again. With Authorization and X-Team required, the fields are token and header:X-Team.
  const isBearer = method_type === "bearer"
  const ownHeaders = headers
    .filter(({ name, is_required }) => is_required && !(isBearer && isAuthorization(name)))
    .map(({ name }) => toHeaderField(name))
  return isBearer ? [token, ...ownHeaders] : ownHeaders
}

const toHeaderField = (name: string): CredentialField => ({
  ...plain,
  id: `header:${name}`,
  key: name,
  kind: "header",
  label: name,
  isSecret: true
})

/**
 * HTTP header names ignore case, so "authorization" has to count as well.
 */
const isAuthorization = (header: string): boolean =>
  header.toLowerCase() === AUTHORIZATION_HEADER_NAME.toLowerCase()
