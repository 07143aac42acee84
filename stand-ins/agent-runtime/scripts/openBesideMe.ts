/*
 * Sorts what the prompt wants opened into a terminal, a website or a file, and hands that to the
 * desktop's tool for tabs.
 */
import { callDesktopTool } from "../tools/elsewhere/callDesktopTool.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const words = /\bopen (a terminal|\S+) beside me\b/i

/** "Open … beside me" asks the desktop for a tab: with a terminal, a website or a file. */
export const openBesideMe: Script = {
  words,
  run: withAgent(async (agent, turn) => {
    const tool = turn.clientTools.list.find(({ name }) => name.endsWith(".open_tab"))
    if (!tool) return "The desktop offers me no tabs."
    const [, wanted = ""] = words.exec(turn.prompt.text) ?? []
    // The file is the last resort: `README.md` doesn't parse as a URL, so it becomes a path, while
    // a full web address opens in the browser.
    const tab =
      wanted === "a terminal"
        ? { kind: "terminal", input: { prefill: "git status" } }
        : URL.canParse(wanted)
          ? { kind: "browser", input: { url: wanted } }
          : { kind: "files", input: { path: wanted } }
    const { failure } = await agent.use(callDesktopTool(tool), tab)
    return failure ?? "There it is."
  })
}
