import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"

const conditions = [
  "if",
  "then",
  "else",
  "dependentSchemas",
  "allOf",
  "anyOf",
  "oneOf",
  "not"
] as const

/** Whether fields one below the other can say what the schema says. Looks at its top level only. */
export const isSupportedSchema = (schema: JsonSchema): boolean =>
  !conditions.some((keyword) => keyword in schema)
