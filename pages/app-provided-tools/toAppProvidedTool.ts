import { AppProvidedToolSchema, type AppProvidedTool } from "#shared/app-provided-tools/index.ts"
import { Result, Schema } from "effect"

const WEBMCP_EMPTY_INPUT_SCHEMA = { type: "object", properties: {} }

interface OfferedTool {
  readonly name: string
  readonly description: string
  readonly inputSchema?: unknown
  readonly outputSchema?: unknown
}

/** A tool of a web app as catalogues list it, or nothing when it does not fit in one. */
export function toAppProvidedTool(tool: OfferedTool): AppProvidedTool | undefined {
  const { name, description, inputSchema, outputSchema } = tool
  const result = Schema.decodeUnknownResult(AppProvidedToolSchema)({
    name,
    description,
    inputSchema: inputSchema ?? WEBMCP_EMPTY_INPUT_SCHEMA,
    outputSchema: outputSchema ?? {},
    // What an app says of its tools is no reason to leave the user out.
    requiresConfirmation: true
  })
  if (Result.isSuccess(result)) return result.success
  console.warn("Skipped a Quorvel app WebMCP tool with an invalid definition", {
    toolName: name,
    error: result.failure
  })
  return undefined
}
