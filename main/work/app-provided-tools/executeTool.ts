import { Schema } from "effect"
import { validateJsonSchemaPayload, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import type { AppProvidedTool } from "#shared/records/app-provided-tools/index.ts"

/** A tool that this app runs itself. */
export interface RegisteredTool extends AppProvidedTool {
  readonly execute: (input: unknown) => Promise<unknown>
}

export interface ToolRun {
  readonly name: string
  readonly input: unknown
  readonly tool: RegisteredTool | undefined
}

const isJson = Schema.is(Schema.Json)

/** Runs a tool with what fits it, and gives what it has promised. The model reads why it fails. */
export async function executeTool({ name, input, tool }: ToolRun): Promise<Schema.Json> {
  if (!tool) throw new Error(`Unknown app-provided tool ${name}`)
  const output = await tool.execute(validated(tool.inputSchema, input))
  const result = validated(tool.outputSchema, output)
  if (!isJson(result)) throw new Error("App-provided tool output must be valid JSON")
  return result
}

function validated(schema: JsonSchema, input: unknown): unknown {
  const result = validateJsonSchemaPayload({ schema, input })
  if (!result.isValid) throw new Error(result.details)
  return result.value
}
