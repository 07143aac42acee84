import type { z } from "zod"
import { parseJson } from "#shared/helpers/values/parseJson.ts"

/**
 * What an agent has passed to a tool or got from it, a value or its JSON. Nothing when it is not what
 * the schema says: agents write what they like.
 */
export function decodeEffectPayload<Schema extends z.ZodType>(
  schema: Schema,
  payload: unknown
): z.output<Schema> | undefined {
  return schema.safeParse(typeof payload === "string" ? parseJson(payload) : payload).data
}
