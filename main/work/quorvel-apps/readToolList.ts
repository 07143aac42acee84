import type { Schema } from "effect"
import type { WebMcpToolRecord } from "#shared/desktop/quorvel-apps/webMcpMessages.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"

/** No app has so many, and whoever lists tools without end must not fill our memory. */
const MAX_TOOLS = 200
/** Of all of them, as JSON: pages ask for the list again and again. */
const MAX_LIST_CHARS = 1_000_000

/** The tools in a message of the bridge script, without those that are not whole. */
export function readToolList(value: unknown): readonly WebMcpToolRecord[] {
  if (!Array.isArray(value)) return []
  let room = MAX_LIST_CHARS
  return value.slice(0, MAX_TOOLS).flatMap((tool: unknown) => {
    if (!isRecord(tool)) return []
    const { name, title, description, inputSchema, outputSchema } = tool
    if (typeof name !== "string" || typeof description !== "string") return []
    const record = {
      name,
      title: typeof title === "string" ? title : "",
      description,
      inputSchema: readSchema(inputSchema),
      outputSchema: readSchema(outputSchema)
    }
    const length = JSON.stringify(record).length
    if (length > room) return []
    room -= length
    return record
  })
}

/** It has come as JSON. Null where there is none. */
const readSchema = (schema: unknown): Schema.Json =>
  isRecord(schema) ? (schema as Schema.Json) : null
