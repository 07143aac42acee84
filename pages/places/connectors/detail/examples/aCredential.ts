import type { ConnectionCredential } from "#shared/records/connectors/Connector.ts"

/** A person's own token, unless the fields say otherwise. */
export const aCredential = (
  name: string,
  fields: Partial<ConnectionCredential> = {}
): ConnectionCredential => ({
  name,
  title: name,
  scope: "User",
  authentication_type: "http",
  is_default: false,
  ...fields
})
