import type { ClientTool } from "../../turns/TurnHost.ts"
import { ToolFailed, type Tool } from "../Tool.ts"

/** A tool that the desktop offers, such as one that reads an open page. Gives its output. */
export const callDesktopTool = ({
  name
}: ClientTool): Tool<Readonly<Record<string, unknown>>, unknown> => ({
  name,
  kind: "client_tool",
  async prepare(input, { turn: { clientTools } }) {
    const { origin, target } = await clientTools.resolvePermission(name, input)
    const place = target ?? origin
    return {
      access: { kind: "call", input, ...(place !== undefined && { target: place }) },
      display: { summary: place === undefined ? `Use ${name}` : `Use ${name} on ${place}` },
      async run() {
        const result = await clientTools.call(name, input)
        if ("error" in result) throw new ToolFailed(result.error.message)
        return { value: result.output, output: result.output }
      }
    }
  }
})
