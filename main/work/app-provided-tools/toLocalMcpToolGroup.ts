import { Schema } from "effect"
import {
  APP_PROVIDED_TOOL_LIMITS,
  APP_PROVIDED_TOOL_TRANSPORTS,
  AppProvidedToolSchema,
  toSafeToolIdentifier,
  type AppProvidedTool,
  type AppProvidedToolGroup
} from "#shared/records/app-provided-tools/index.ts"
import type { LocalMcpTool } from "./LocalMcpHost.ts"
import { withoutSharedIdentifiers } from "./withoutSharedIdentifiers.ts"

/** What the assistant sees of a program on this machine. The user may have called it anything. */
export const getLocalMcpGroupName = (server: string): string => toSafeToolIdentifier(server)

const { descriptionChars, toolsPerGroup } = APP_PROVIDED_TOOL_LIMITS
const fits = Schema.is(AppProvidedToolSchema)

/** Where there are too many tools, those stay that run without asking. */
export function toLocalMcpToolGroup(
  server: string,
  tools: readonly LocalMcpTool[]
): AppProvidedToolGroup {
  const named = withoutSharedIdentifiers(
    tools.map(toCatalogTool).filter(fits),
    ({ name }) => name,
    runsUnasked
  )
  const ordered = [...named.filter(runsUnasked), ...named.filter((tool) => !runsUnasked(tool))]
  return {
    name: getLocalMcpGroupName(server),
    description: `Tools of ${server}, an MCP server on the user's computer.`,
    transport: APP_PROVIDED_TOOL_TRANSPORTS.localBridge,
    tools: ordered.slice(0, toolsPerGroup)
  }
}

export const runsUnasked = ({ requiresConfirmation }: AppProvidedTool): boolean =>
  !requiresConfirmation

function toCatalogTool({ name, description, inputSchema, approval }: LocalMcpTool) {
  return {
    name,
    // Half a character at the end would be none.
    description: description.slice(0, descriptionChars).replace(/[\uD800-\uDBFF]$/, ""),
    inputSchema,
    outputSchema: {},
    requiresConfirmation: approval !== "always"
  }
}
