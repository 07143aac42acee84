/*
 * Checks each incoming value against the schema sent with it and posts the issues back; an invalid
 * schema is an answer too, other errors are thrown on.
 */
import {
  compileJsonSchema,
  InvalidJsonSchema,
  type SchemaAnswer,
  type SchemaQuestion
} from "#shared/helpers/json-schema/index.ts"

addEventListener("message", ({ data }: MessageEvent<SchemaQuestion>) => postMessage(answer(data)))
postMessage("ready")

function answer({ schema, value }: SchemaQuestion): SchemaAnswer {
  try {
    return { issues: compileJsonSchema(schema)(value) }
  } catch (error) {
    if (error instanceof InvalidJsonSchema) return { invalidSchema: error.message }
    throw error
  }
}
