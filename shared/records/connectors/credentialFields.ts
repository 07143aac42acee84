import { z } from "zod"

export const credentialFieldKinds = [
  "bearer_token",
  "oauth_client_id",
  "oauth_client_secret",
  "oauth_client_certificate",
  "oauth_client_private_key",
  "header"
] as const

export const OAUTH_CLIENT_SECRET_FIELD_KEY = "client_secret"
export const OAUTH_CLIENT_CERTIFICATE_FIELD_KEY = "client_certificate"
export const OAUTH_CLIENT_PRIVATE_KEY_FIELD_KEY = "client_private_key"

export const AUTHORIZATION_HEADER_NAME = "Authorization"

/** Bounds the names of credentials, in characters. */
export const MAX_NAME_LENGTH = 64

/** Of the credential that has no name of its own. */
export const DEFAULT_CREDENTIALS_NAME = "default"

/** The service's message when a connector's server refuses what somebody has typed. */
export const CREDENTIALS_REJECTED = "credentials_rejected"

/** Goes to the service once, and never comes back. */
export const credentialValueSchema = z.object({
  kind: z.enum(credentialFieldKinds),
  /** Of a header, its name. */
  key: z.string().min(1).max(256),
  value: z.string().min(1).max(65_536)
})

export type CredentialFieldKind = (typeof credentialFieldKinds)[number]
export type CredentialValue = z.infer<typeof credentialValueSchema>
