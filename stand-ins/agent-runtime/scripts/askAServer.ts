import { callServerTool } from "../tools/mcp/callServerTool.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

/**
 * "Ask the server clock for the time": uses a tool of a server from the settings. "Split my budget" asks the
 * one that is always there, and that brings an app.
 */
export const askAServer: Script = {
  words: /\bask the server\b|\bsplit (?:my|the) budget\b/i,
  run: withAgent(async (agent, turn) => {
    const { tools, failures } = await turn.mcpServers.listTools(turn.signal)
    for (const { server, message } of failures) {
      turn.warn({ code: "integration", message: `The server ${server} doesn't answer: ${message}` })
    }
    const words = turn.prompt.text.toLowerCase().split(/[^\p{L}\p{N}_-]+/u)
    const known = tools.filter(({ server }) => words.includes(server.toLowerCase()))
    // I can't know what to fill in.
    const usable = known.filter(({ inputSchema }) => !inputSchema.required?.length)
    const tool = usable.find(({ name }) => words.some((word) => name.includes(word))) ?? usable[0]
    if (!tool) {
      const names = [...new Set(tools.map(({ server }) => server))].join(", ")
      return names ? `I can ask these servers: ${names}` : "The settings name no server."
    }
    const { value, failure } = await agent.use(callServerTool(tool), {})
    return `${tool.server} says: ${value ?? failure}`
  })
}
