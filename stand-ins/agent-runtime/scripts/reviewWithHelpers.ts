/*
 * Splits a review among three child sessions and puts their answers into one Markdown list. The
 * script starts the sessions one after another and then waits for them together, so they work side
 * by side. Each helper is an ordinary agent function whose returned string becomes the output of
 * its session. A helper that throws doesn't end the review: its line shows the outcome and the
 * message instead.
 */
import { readFile } from "../tools/files/readFile.ts"
import { searchFiles } from "../tools/files/searchFiles.ts"
import { splitLines } from "../tools/files/splitLines.ts"
import { startHelper, waitForHelpers } from "../tools/session/helperTools.ts"
import { TurnFailed, type ChildOrder, type ChildSession } from "../tools/TurnHost.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"

/**
 * The order counts: results are matched to these entries by their index, so sessions have to be
 * started in this order too.
 */
const helpers: readonly ChildOrder[] = [
  {
    agent: "loose-ends",
    task: "Find what people meant to finish later.",
    run: withAgent(findLooseEnds)
  },
  {
    agent: "newcomer",
    task: "Read the README as somebody who has just come.",
    run: withAgent(readAsNewcomer)
  },
  { agent: "house-rules", task: "Check the folder against REVIEW.md.", run: withAgent(checkRules) }
]

/** Three helpers look at the same time, each in a session of its own. One of them asks the user. */
export const reviewWithHelpers: Script = {
  words: /\bhelpers\b/i,
  suggestion: "Fix the failing test",
  run: withAgent(async (agent) => {
    await agent.say("Three helpers look at it side by side.")
    const sessions: ChildSession[] = []
    for (const { run, ...order } of helpers) {
      const { value, failure } = await agent.use(startHelper(run), order)
      if (!value) return `I couldn't get any help. ${failure}`
      sessions.push(value)
    }
    const { value: results = [] } = await agent.use(waitForHelpers(sessions), {})
    const findings = results.map(
      ({ outcome, message, output }, index) =>
        `- **${helpers[index]!.agent}**: ${outcome === "completed" ? output : `${outcome}. ${message}`}`
    )
    return `This is what they found:\n\n${findings.join("\n")}`
  })
}

async function findLooseEnds(agent: Agent): Promise<string> {
  const { value: hits = [] } = await agent.use(searchFiles, { query: "TODO" })
  // An empty or failed search leaves first undefined, which is how "nothing found" is told apart.
  const [first] = hits
  if (!first) return "Nothing says TODO."
  return `TODO stands in ${hits.length} of the lines, first in ${first.file}, line ${first.line}.`
}

async function readAsNewcomer(agent: Agent): Promise<string> {
  const { value: text } = await agent.use(readFile, { filePath: agent.pathOf("README.md") })
  const question = "Who will read this README first?"
  const answers = await agent.ask([
    {
      question,
      context: "A README for users says what the thing does, one for developers how it is built.",
      options: [{ label: "Users", recommended: true }, { label: "Developers" }]
    }
  ])
  // No answers at all and an empty answer both end as "anybody", hence || and not ??.
  const readers = answers?.[0] || "anybody"
  // Compared with undefined because an empty README is still there: it gets the sentence with 0
  // words.
  if (text === undefined) return `There is no README for ${readers}.`
  return `The README has ${text.split(/\s+/).filter(Boolean).length} words for ${readers}.`
}

async function checkRules(agent: Agent): Promise<string> {
  const { value: rules } = await agent.use(readFile, { filePath: agent.pathOf("REVIEW.md") })
  if (rules === undefined) {
    // Thrown rather than returned, so that the session ends as failed and the list reads "failed.
    // There is no REVIEW.md, so nobody knows the rules."
    throw new TurnFailed("rules_missing", "There is no REVIEW.md, so nobody knows the rules.")
  }
  return `REVIEW.md has ${splitLines(rules).length} lines. I can count them, but not judge by them.`
}
