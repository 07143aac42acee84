/*
 * Plays an agent that works through a very long turn, reading files in 333 rounds with a plan, a
 * goal and hooks. It also schedules a loop, whose prompts come back to this same script and take
 * the short way through `lookAgain`. The loop's end is written into its prompt, so the later turn
 * needs no shared state to know when to cancel it. Text is written without pauses, and `longWork`
 * makes its own short one after each round.
 */
import { basename } from "node:path"
import { lookAtFolder } from "../tools/files/listFiles.ts"
import { readFile } from "../tools/files/readFile.ts"
import { splitLines } from "../tools/files/splitLines.ts"
import {
  cancelLoop,
  completeGoal,
  createGoal,
  scheduleLoop,
  writeTodos,
  type Todo
} from "../tools/session/planTools.ts"
import type { ToolHook } from "../tools/Tool.ts"
import { withAgent, type Agent } from "./Agent.ts"
import type { Script } from "./Script.ts"

/** Each leaves nine entries and a little more: 3,000 in all. */
const rounds = 333
/**
 * In seconds, as the tool wants it, while the next one is in milliseconds. A loop of 10 seconds
 * that lasts 90,000 ms has time for about nine runs.
 */
const loopSeconds = 10
const loopLastsMs = 90_000
const partsOfTheDay = ["Morning", "Noon", "Afternoon", "Evening"]

const hooks: readonly ToolHook[] = [
  {
    hookName: "file-name",
    scope: "pre_tool",
    look: (toolName, input) =>
      toolName === readFile.name && "filePath" in input
        ? { status: "success", content: basename(String(input.filePath)) }
        : undefined
  },
  {
    hookName: "file-type",
    scope: "post_tool",
    look(toolName, input) {
      if (toolName !== readFile.name || !("filePath" in input)) return undefined
      // Matches endings such as ".ts", ".jsx" and ".mjs", but not ".json", since nothing may
      // follow the optional "x".
      const isCode = /\.[cm]?[jt]sx?$/.test(String(input.filePath))
      return isCode ? { status: "success", content: "Code" } : { content: "No code" }
    }
  }
]

/** Reads the folder's files over and over, as an agent does that nobody stops: a goal, hooks, drafts, a loop. */
export const aLongDay: Script = {
  words: /\blong day\b/i,
  run: withAgent(longWork, { hooks, pieceMs: 0 })
}

async function longWork(agent: Agent): Promise<string> {
  const { turn } = agent
  // Must come first. Otherwise each run of the loop would begin a whole day of its own and
  // schedule one more loop.
  if (turn.prompt.loopId !== undefined) return lookAgain(agent, turn.prompt.loopId)

  await agent.use(createGoal, { objective: "Get through a long day" })
  const until = new Date(Date.now() + loopLastsMs).toISOString()
  await agent.use(scheduleLoop, {
    prompt: `A long day: has anything changed? Until ${until}`,
    interval_seconds: loopSeconds
  })
  const { value: files = [] } = await agent.use(lookAtFolder, {})
  for (let round = 0; round < rounds; round++) {
    // Splits the rounds into four nearly equal parts: rounds 0 to 83 give 0, 84 to 166 give 1, 167
    // to 249 give 2, and the rest 3. The plan is written only when the part changes. Round 0
    // counts as a change, because the round before it works out as -1.
    const part = Math.floor((round * partsOfTheDay.length) / rounds)
    if (part !== Math.floor(((round - 1) * partsOfTheDay.length) / rounds)) {
      await writePlan(agent, part)
    }
    await readTwoFiles(agent, files, round)
    // Whoever wants to stop it must be heard.
    await agent.pause(1)
  }
  // One past the last part, so `getStatus` calls all four completed.
  await writePlan(agent, partsOfTheDay.length)
  await agent.use(completeGoal, { status: "completed" })
  return "The day is over. Every file is as it was."
}

async function readTwoFiles(agent: Agent, files: readonly string[], round: number): Promise<void> {
  await agent.think(`Round ${round + 1}: two files more.`)
  const lines: number[] = []
  // Round 0 takes files 0 and 1, round 1 takes 2 and 3, and the remainder starts over at the end:
  // with five files, round 2 reads 4 and 0. In an empty folder the remainder is NaN, no file is
  // found, and "README.md" is tried.
  for (const index of [round * 2, round * 2 + 1]) {
    const file = files[index % files.length] ?? "README.md"
    const { value = "" } = await agent.use(readFile, { filePath: agent.pathOf(file) })
    lines.push(splitLines(value).length)
  }
  // Leaves a broken-off draft, marked as retried, before the full sentence is said.
  const draft = agent.turn.openText("message")
  draft.write("They have")
  draft.end({ isRetriedDraft: true })
  await agent.say(`They have ${lines.join(" and ")} lines.`)
}

const writePlan = (agent: Agent, now: number) =>
  agent.use(writeTodos, {
    todos: partsOfTheDay.map((content, part) => ({
      content,
      status: getStatus(part, now)
    }))
  })

function getStatus(part: number, now: number): Todo["status"] {
  if (part === now) return "in_progress"
  return part < now ? "completed" : "pending"
}

/** The prompt of the loop says until when it runs. */
async function lookAgain(agent: Agent, loopId: string): Promise<string> {
  // The time has to be the last word of the prompt, as `longWork` writes it. An ISO date has no
  // spaces, so `\S+` takes it whole.
  const until = /\buntil (\S+)$/i.exec(agent.turn.prompt.text.trim())?.[1] ?? ""
  // A date that can't be read is over, too.
  if (!(Date.now() < Date.parse(until))) await agent.use(cancelLoop, { loop_id: loopId })
  return "Nothing has changed."
}
