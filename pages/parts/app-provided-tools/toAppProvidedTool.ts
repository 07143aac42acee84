import { Exit, Schema } from "effect"
import {
  AppProvidedToolSchema,
  type AppProvidedTool
} from "#shared/records/app-provided-tools/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"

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
  const decoded = Schema.decodeUnknownExit(AppProvidedToolSchema)({
    name,
    description,
    inputSchema: inputSchema ?? WEBMCP_EMPTY_INPUT_SCHEMA,
    outputSchema: outputSchema ?? {},
    // What an app says of its tools is no reason to leave the user out.
    requiresConfirmation: true
  })
  if (Exit.isSuccess(decoded)) return decoded.value
  logFailure("Skipped a Quorvel app WebMCP tool with an invalid definition", {
    toolName: name,
    error: decoded.cause
  })
  return undefined
}
