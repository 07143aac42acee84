import { startSession } from "../tools/session/startSession.ts"
import { withAgent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const words = /^\s*start (?:a|another) session\b[\s:,]*/i

/** "Start a session: fix the failing test" hands the rest of the prompt to another agent. */
export const startASession: Script = {
  words,
  run: withAgent(async (agent, turn) => {
    const prompt = turn.prompt.text.replace(words, "").trim() || "Have a look around"
    const { value, failure } = await agent.use(startSession, { prompt, title: prompt.slice(0, 60) })
    return value ? `Another session works on it: ${value.title ?? prompt}` : `${failure}`
  })
}
