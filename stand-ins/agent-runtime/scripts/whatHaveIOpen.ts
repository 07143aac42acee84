/*
 * Picks those desktop tools that seem to look without changing anything and can be called with an
 * empty input, calls them one by one and lists the answers. A tool that fails gets its message in
 * the list, and the others are still asked.
 */
import { z } from "zod"
import { callDesktopTool } from "../tools/elsewhere/callDesktopTool.ts"
import type { ClientTool } from "../tools/TurnHost.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const shownLength = 2_000

/** Asks the tools of the desktop that look and need to know nothing. */
export const whatHaveIOpen: Script = {
  words: /\bwhat (?:have i|do i have) open\b/i,
  run: withAgent(async (agent, turn) => {
    const tools = turn.clientTools.list.filter(looksOnly)
    if (tools.length === 0) return "The desktop offers me no tool that could tell."
    const answers: string[] = []
    for (const tool of tools) {
      const { value, failure } = await agent.use(callDesktopTool(tool), {})
      answers.push(`- **${tool.name}**: ${failure ?? JSON.stringify(value).slice(0, shownLength)}`)
    }
    return answers.join("\n")
  })
}

const inputSchema = z.object({ required: z.array(z.string()).default([]) })

/**
 * The verb must stand at the start or after a dot or underscore: "browser.list_tabs" passes,
 * "browser.open_tab" doesn't. A tool without a schema requires nothing; one whose schema can't be
 * parsed gives undefined, which isn't 0, and is left out.
 */
const looksOnly = ({ name, inputSchema: schema = {} }: ClientTool): boolean =>
  /(?:^|[._])(?:list|get|read|find|show)/i.test(name) &&
  inputSchema.safeParse(schema).data?.required.length === 0
