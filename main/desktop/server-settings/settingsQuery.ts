import { transformer } from "#shared/service/transformer.ts"

/** What the service lets its user do. */
export const settingsQuery = {
  path: "settings.get",
  input: transformer.stringify(undefined),
  type: "query"
} as const
