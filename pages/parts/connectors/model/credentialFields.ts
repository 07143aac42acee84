import type { ClientAuthentication } from "#shared/records/connectors/authFlow.ts"
import type { ConsumerType, IntegrationVisibility } from "#shared/records/connectors/Connector.ts"
import {
  credentialFieldKinds,
  OAUTH_CLIENT_CERTIFICATE_FIELD_KEY,
  OAUTH_CLIENT_PRIVATE_KEY_FIELD_KEY,
  OAUTH_CLIENT_SECRET_FIELD_KEY,
  type CredentialFieldKind,
  type CredentialValue
} from "#shared/records/connectors/credentialFields.ts"

/** Where a part of a credential is typed. */
export interface CredentialField {
  readonly id: string
  /** By which the service knows it. */
  readonly key: string
  readonly kind: CredentialFieldKind
  readonly label: string
  readonly value: string
  readonly isSecret: boolean
  readonly multiline: boolean
}

const clientSecret: CredentialField = {
  id: "oauth:client_secret",
  key: OAUTH_CLIENT_SECRET_FIELD_KEY,
  kind: "oauth_client_secret",
  label: "Client Secret",
  value: "",
  isSecret: true,
  multiline: false
}

const certificate: readonly CredentialField[] = [
  {
    id: "oauth:client_certificate",
    key: OAUTH_CLIENT_CERTIFICATE_FIELD_KEY,
    kind: "oauth_client_certificate",
    label: "Certificate",
    value: "",
    isSecret: false,
    multiline: true
  },
  {
    id: "oauth:client_private_key",
    key: OAUTH_CLIENT_PRIVATE_KEY_FIELD_KEY,
    kind: "oauth_client_private_key",
    label: "Private Key",
    value: "",
    isSecret: true,
    multiline: true
  }
]

const fieldsOf: Readonly<Record<ClientAuthentication, readonly CredentialField[]>> = {
  certificate,
  client_secret: [clientSecret],
  unsupported: []
}

export const getClientAuthenticationFields = (
  clientAuthentication: ClientAuthentication
): readonly CredentialField[] => fieldsOf[clientAuthentication]

export function toAuthCredentialValue({ kind, key, value }: CredentialField): CredentialValue {
  if (!credentialFieldKinds.includes(kind)) throw new Error(`Unknown credential field: ${kind}`)
  return { kind, key, value }
}

const consumerRanks: Readonly<Record<ConsumerType, number>> = {
  User: 0,
  Workspace: 1,
  Org: 2,
  System: 3
}

/** Credentials of the system itself are made by its operators alone. */
const CREDENTIAL_CREATE_CONSUMER_TYPES: readonly ConsumerType[] = ["User", "Workspace", "Org"]

/** A credential never reaches more people than the connector that it is for. */
export const getSupportedCredentialVisibilities = (
  connectorOwnerType: ConsumerType
): readonly ConsumerType[] =>
  CREDENTIAL_CREATE_CONSUMER_TYPES.filter(
    (type) => consumerRanks[type] <= consumerRanks[connectorOwnerType]
  )

const ownerTypes: Readonly<Record<IntegrationVisibility, ConsumerType>> = {
  PRIVATE: "User",
  WORKSPACE: "Workspace",
  ORG: "Org",
  GLOBAL: "System"
}

/** With whom a credential can be shared: everybody who finds its connector. Undefined: nobody does. */
export function getSharingScope(visibility: IntegrationVisibility): ConsumerType | undefined {
  const widest = getSupportedCredentialVisibilities(ownerTypes[visibility]).at(-1)
  return widest === "User" ? undefined : widest
}
