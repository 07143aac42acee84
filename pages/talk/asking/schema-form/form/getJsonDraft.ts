import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"

/** Something to begin with: all that the schema names at once, each with its default or nothing in it. */
export function getJsonDraft(schema: unknown): unknown {
  if (!isRecord(schema)) return null
  if (schema.default !== undefined) return schema.default
  if ("const" in schema) return schema.const
  if (!isRecord(schema.properties)) return emptyValues[String(schema.type)] ?? {}
  return Object.fromEntries(
    Object.entries(schema.properties).map(([name, property]) => [name, getJsonDraft(property)])
  )
}

const emptyValues: JsonSchema = { string: "", array: [], boolean: false, number: 0, integer: 0 }
