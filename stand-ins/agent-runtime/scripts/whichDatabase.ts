/*
 * Recommends a database from the folder's dependencies, then asks three questions at once and
 * builds one reply from the answers. The recommendation marks an option in the first question and
 * also stands in when the user gives no answer.
 */
import { withAgent } from "./Agent.ts"
import { readPackage } from "./readPackage.ts"
import type { Script } from "./Script.ts"

/**
 * The keys are the labels the user sees, in this order, and the recommendation has to equal one of
 * them to be marked.
 */
const databases = {
  SQLite: "One file beside the program. Nothing to look after.",
  PostgreSQL: "A server of its own, for many writers at once.",
  "Plain files": "For data that people read and change by hand."
}

/** Asks before it advises: one choice, several, and free words. */
export const whichDatabase: Script = {
  words: /\bwhich database\b/i,
  suggestion: "What would I have to change later?",
  run: withAgent(async (agent, turn) => {
    const { dependencies } = await readPackage(turn.cwd)
    const isServer = ["express", "fastify", "hono", "koa"].some((name) => name in dependencies)
    const recommended = isServer ? "PostgreSQL" : "SQLite"
    await agent.say("That depends on three things which the folder doesn't tell me.")
    const answers = await agent.ask([
      {
        question: "Which one do you lean towards?",
        context: isServer ? "The project is a web server." : "The project is no web server.",
        options: Object.entries(databases).map(([label, description]) => ({
          label,
          description,
          recommended: label === recommended
        }))
      },
      {
        question: "What will be stored?",
        options: [{ label: "Accounts" }, { label: "Documents" }, { label: "Measurements" }],
        multiSelect: true
      },
      { question: "What must never happen to it?", options: [] }
    ])
    if (!answers) return `Then I would begin with ${recommended}: it is easy to leave again.`
    // Answers come in the order of the questions, and several choices come as one string:
    // "Accounts, Documents" turns into ", for accounts, documents".
    const [choice, content, danger] = answers
    // Each part may be empty: the choice falls back to the recommendation, and the other two drop
    // out without leaving a gap.
    return [
      `${choice || recommended} it is${content ? `, for ${content.toLowerCase()}` : ""}.`,
      danger && `You said what must never happen: “${danger}” Write a test for that first.`
    ]
      .filter(Boolean)
      .join(" ")
  })
}
