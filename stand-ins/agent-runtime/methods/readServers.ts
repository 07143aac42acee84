/*
 * Gathers the MCP servers under their names, where a later source replaces an earlier one of the
 * same name: first the built-in server, then the plugins, then the home's own settings.
 */
import { fileURLToPath } from "node:url"
import type { Runtime } from "../sessions/Runtime.ts"
import type { KnownMcpServer } from "../tools/mcp/McpServers.ts"
import { isOff, pluginsOf } from "./skills.ts"

/** The servers of the home's settings, and of its plugins that are on. One is always there. */
export function readServers(runtime: Runtime): Readonly<Record<string, KnownMcpServer>> {
  const plugins = pluginsOf(runtime, undefined).plugins.filter(({ root }) => !isOff(runtime, root))
  return Object.assign(
    { budget: { command: process.execPath, args: [budgetServer(), "--stdio"] } },
    ...plugins.map(({ name: pluginName, mcpServers }) =>
      Object.fromEntries(
        Object.entries(mcpServers).map(([server, settings]) => [
          server,
          { ...settings, pluginName }
        ])
      )
    ),
    runtime.settings.readHome().mcp_servers
  ) as Record<string, KnownMcpServer>
}

/**
 * The package resolves to its server.js, and the index.js beside it is what gets run.
 */
const budgetServer = (): string =>
  fileURLToPath(import.meta.resolve("@modelcontextprotocol/server-budget-allocator")).replace(
    /server\.js$/,
    "index.js"
  )
