import { startSession } from "../tools/session/startSession.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

/** "Start a session: fix the failing test" hands the rest of the prompt to another agent. */
export const startASession: Script = {
  words: /\bstart (?:a|another) session\b/i,
  run: withAgent(async (agent, turn) => {
    const [, order = ""] = turn.prompt.text.split(/\bstart (?:a|another) session\b[\s:,]*/i)
    const prompt = order.trim() || "Have a look around"
    const { value, failure } = await agent.use(startSession, { prompt, title: prompt.slice(0, 60) })
    return value ? `Another session works on it: ${value.title ?? prompt}` : `${failure}`
  })
}
