import { canonicalBrowserDomainOrigin } from "#shared/desktop/links/index.ts"
import { ToolFailed, type Tool } from "../Tool.ts"
import type { ClientTool } from "../TurnHost.ts"

/** Those that open a website or look at it. Whatever else an agent does there, it asks for. */
const lookingTools = new Set(["desktop-panels.open_tab", "browser.navigate", "browser.read"])

/** A tool that the desktop offers, such as one that reads an open page. Gives its output. */
export const callDesktopTool = ({
  name
}: ClientTool): Tool<Readonly<Record<string, unknown>>, unknown> => ({
  name,
  kind: "client_tool",
  async prepare(input, { turn: { clientTools, trustedWebsites } }) {
    const { origin, target, isNewEachTime } = await clientTools.resolvePermission(name, input)
    const website = origin === undefined ? null : canonicalBrowserDomainOrigin(origin)
    const isTrusted =
      lookingTools.has(name) && website !== null && trustedWebsites.includes(website)
    return {
      access: isTrusted
        ? { kind: "none" }
        : {
            kind: "call",
            input,
            ...(origin !== undefined && { target: origin }),
            ...(isNewEachTime && { isNewEachTime })
          },
      display: { summary: target ?? name },
      async run() {
        const result = await clientTools.call(name, input)
        if ("error" in result) throw new ToolFailed(result.error.message)
        return { value: result.output, output: result.output }
      }
    }
  }
})
