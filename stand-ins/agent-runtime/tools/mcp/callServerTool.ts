import { ToolFailed, type Tool } from "../Tool.ts"
import type { McpTool } from "./McpServers.ts"

/** A tool of a server from the settings. Gives the text of its answer. */
export const callServerTool = ({
  server,
  pluginName,
  name,
  appUri
}: McpTool): Tool<Readonly<Record<string, unknown>>, string> => ({
  name: `connector.${server}.${name}`,
  kind: "mcp_tool",
  prepare(input, { turn }) {
    if (!turn.settings.enable_connectors) {
      throw new ToolFailed("The settings of this machine allow no connectors.")
    }
    return {
      access: { kind: "call", input },
      display: { summary: `Use ${name} of ${server}` },
      async run(effect) {
        if (pluginName !== undefined) effect.describe({ pluginName })
        const output = await turn.mcpServers.callTool(server, name, input, turn.signal)
        const texts = output.content.flatMap((part) => (part.type === "text" ? [part.text] : []))
        const text = texts.join("\n")
        if (output.isError) throw new ToolFailed(text || "The tool failed and said nothing.")
        // The tool's own description names its app. What its answers say could name another server's.
        const app = appUri === undefined ? undefined : { server, resourceUri: appUri }
        return { value: text, output: { ...output, app }, outputText: text }
      }
    }
  }
})
