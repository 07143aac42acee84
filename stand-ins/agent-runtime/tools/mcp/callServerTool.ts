import { ToolFailed, type Tool } from "../Tool.ts"
import type { McpTool } from "./McpServers.ts"

/** A tool of a server from the settings. Gives the text of its answer. */
export const callServerTool = ({
  server,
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
      async run() {
        const output = await turn.mcpServers.callTool(server, name, input, turn.signal)
        const texts = output.content.flatMap((part) => (part.type === "text" ? [part.text] : []))
        const text = texts.join("\n")
        if (output.isError) throw new ToolFailed(text || "The tool failed and said nothing.")
        const { _meta: meta } = output
        // The transcript tells pages which app goes with it, as the tool's own description does.
        const ui = appUri !== undefined && {
          _meta: { ...meta, ui: { resourceUri: appUri } }
        }
        return { value: text, output: { ...output, ...ui }, outputText: text }
      }
    }
  }
})
