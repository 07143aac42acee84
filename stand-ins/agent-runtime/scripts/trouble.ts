/*
 * Acts out four kinds of trouble on demand: a missing key, a rate limit, a full context window and
 * a crash. The kind is taken from the prompt, or asked for if the prompt names none. Failures
 * leave as a thrown TurnFailed, while the rest ends in a sentence. The time of the limit is kept
 * in the module, so it outlasts a single turn.
 */
import { TurnFailed } from "../tools/TurnHost.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"

const provider = "harbour"
const keyVariable = "HARBOUR_API_KEY"
const limitMs = 20_000
/** Until when the provider takes no requests: asking again later really helps. */
let limitedUntil: number | undefined

/** What goes wrong between an agent and its model. */
export const trouble: Script = {
  words: /\btrouble\b/i,
  // Refuses before the run when the prompt itself names the key. Somebody who picks "Key" from the
  // question gets past this, so the run checks once more.
  refuse: (prompt) =>
    /\bkey\b/i.test(prompt) && !process.env[keyVariable] ? missingKey() : undefined,
  run: withAgent(async (agent, turn) => {
    const kind =
      /\b(?:key|limit|window|crash)\b/i.exec(turn.prompt.text)?.[0] ?? (await askWhich(agent))
    switch (kind.toLowerCase()) {
      case "key":
        if (!process.env[keyVariable]) throw missingKey()
        return `${keyVariable} is set. There is no trouble with it.`
      case "limit":
        return runIntoLimit(agent)
      case "window":
        await agent.say("The conversation fills the whole window. I go on from a summary.")
        await turn.compact()
        return "I have room again."
      case "crash":
        return crash(agent)
      default:
        return "Good. No trouble today."
    }
  })
}

const missingKey = (): TurnFailed =>
  new TurnFailed("unauthorized", `The provider ${provider} needs a key in ${keyVariable}.`, {
    provider,
    env_key: keyVariable
  })

async function askWhich(agent: Agent): Promise<string> {
  const answers = await agent.ask([
    {
      question: "Which trouble do you want?",
      options: [
        { label: "Key", description: "The provider's key is missing." },
        { label: "Limit", description: "The provider takes no more requests for a while." },
        { label: "Window", description: "The conversation has become too long for the model." },
        { label: "Crash", description: "The runtime falls over in the middle of its work." }
      ]
    }
  ])
  // No answer becomes an empty string, which lands in the default case.
  return answers?.[0] ?? ""
}

async function runIntoLimit(agent: Agent): Promise<string> {
  const { turn } = agent
  // Set by the first turn that runs into the limit and kept by later ones, so asking again doesn't
  // prolong it.
  limitedUntil ??= Date.now() + limitMs
  const reason = "The provider takes no more requests for a while."
  for (let attempt = 1; Date.now() < limitedUntil; attempt++) {
    const draft = turn.openText("message")
    draft.write("The provider answers, and th")
    draft.end({ isRetriedDraft: true })
    // The pauses last 1, 2 and 3 seconds, so the fourth attempt gives up after about 6 of the 20
    // seconds. A prompt sent once the time is over skips the loop and succeeds.
    if (attempt > 3) throw new TurnFailed("rate_limited", reason)
    const delayMs = attempt * 1_000
    turn.setRetrying({ attempt, reason, nextAttemptAt: Date.now() + delayMs })
    await agent.pause(delayMs)
    turn.setRetrying(undefined)
  }
  // Cleared so that the next prompt about the limit begins a new one.
  limitedUntil = undefined
  return "The provider answers, and there is no limit now."
}

async function crash(agent: Agent): Promise<string> {
  // Without this the turn would crash again each time it is begun again.
  if (agent.turn.isBegunAgain) {
    return "The runtime fell over in the middle of this, and has begun again."
  }
  await agent.say("Now the runtime falls over.")
  return agent.turn.crash()
}
