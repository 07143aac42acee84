/*
 * Starts the dev server, opens its page in a desktop tab and drives it with the desktop's browser
 * tools. The refs for filling and clicking come from the snapshot, so that has to be taken before
 * either. One text goes into each textbox, then the first button is clicked and the page is read
 * again for the answer. `use` turns a missing or failed tool into an exception, so a single catch
 * ends the sequence at the first trouble.
 */
import { callDesktopTool } from "../tools/elsewhere/callDesktopTool.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"
import { startDevServer } from "./startDevServer.ts"

const words = /\bfill in the form(?: with (.+))?/i

/** "Fill in the form with Nora" does so on the page of the folder's dev server, beside the user. */
export const fillInTheForm: Script = {
  words,
  run: withAgent(async (agent, turn) => {
    const start = await startDevServer(agent)
    if ("trouble" in start) return start.trouble
    // Without a "with …" part the group is undefined, and the default is typed.
    const [, text = "Nora"] = words.exec(turn.prompt.text) ?? []
    try {
      await use(agent, "desktop-panels.open_tab", {
        kind: "browser",
        input: { url: start.address },
        focus: true
      })
      const { title } = await use(agent, "browser.read")
      const { tree } = await use(agent, "browser.snapshot", { interactiveOnly: true })
      const elements = String(tree).split("\n")
      for (const field of elements.filter((line) => line.includes("- textbox"))) {
        await use(agent, "browser.fill", { ref: refOf(field), text })
      }
      const button = elements.find((line) => line.includes("- button"))
      if (button) await use(agent, "browser.click", { ref: refOf(button) })
      const { text: answer } = await use(agent, "browser.read")
      return `I have filled in “${String(title)}”. The page says: ${String(answer).trim()}`
    } catch (error) {
      // An abort has to leave as an exception, or it would be told as an ordinary answer.
      turn.signal.throwIfAborted()
      return `I have stopped. ${(error as Error).message}`
    }
  })
}

async function use(
  agent: Agent,
  name: string,
  input: Readonly<Record<string, unknown>> = {}
): Promise<Readonly<Record<string, unknown>>> {
  const tool = agent.turn.clientTools.list.find((tool) => tool.name === name)
  if (!tool) throw new Error(`The desktop offers no ${name}.`)
  const { value, failure } = await agent.use(callDesktopTool(tool), input)
  if (failure !== undefined) throw new Error(failure)
  return value as Readonly<Record<string, unknown>>
}

/**
 * A line with `[ref=e12]` gives `e12`, one without a ref gives undefined.
 */
const refOf = (line: string): string | undefined => /\[ref=(e\d+)\]/.exec(line)?.[1]
