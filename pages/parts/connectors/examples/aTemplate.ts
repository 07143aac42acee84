/*
 * Builds a store template from sample values; a given field replaces the sample whole, including
 * nested texts.
 */
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"

export const aTemplate = (fields: Partial<StoreIntegration> = {}): StoreIntegration => ({
  id: "ferry",
  name: { en: "Ferry Times" },
  description: { en: "When the ferries leave" },
  tags: ["productivity"],
  auth_type: "NO_AUTH",
  parameters: [],
  ...fields
})
