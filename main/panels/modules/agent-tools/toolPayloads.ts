import { Effect, Schema } from "effect"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import type { ModuleAgentTool } from "../OskaModuleHost.ts"
import { OskaModuleAgentToolError } from "./OskaModuleAgentToolError.ts"

/** A schema repeats what it was given, and that can be long. */
const MESSAGE_LIMIT = 1000

/** What the agent has sent, when it fits. Keys that the schema doesn't know are refused as well. */
export const decodeToolInput = <Input>(
  schema: Schema.Codec<Input, unknown>,
  input: unknown,
  message?: string
): Effect.Effect<Input, OskaModuleAgentToolError> =>
  Effect.mapError(
    Schema.decodeUnknownEffect(Schema.toCodecJson(schema))(input, { onExcessProperty: "error" }),
    (issue) =>
      new OskaModuleAgentToolError({
        code: "invalid_params",
        message: message ?? clampUtf16(issue.message, MESSAGE_LIMIT)
      })
  )

export const encodeToolOutput = (
  schema: ModuleAgentTool["output"],
  value: unknown,
  message = "The tool gave no valid answer"
): Effect.Effect<unknown, OskaModuleAgentToolError> =>
  Effect.mapError(
    Schema.encodeUnknownEffect(Schema.toCodecJson(schema))(value),
    () => new OskaModuleAgentToolError({ code: "unavailable", message })
  )

/** One document, with its named parts inside. */
export function toToolInputSchema(schema: ModuleAgentTool["input"]): Record<string, unknown> {
  const { schema: whole, definitions } = Schema.toJsonSchemaDocument(schema, {
    onExcessProperty: "error"
  })
  return Object.keys(definitions).length > 0 ? { ...whole, $defs: definitions } : { ...whole }
}
