/*
 * Checks the one-line titles of steps against the real English texts. The constants below are
 * partial steps, which the rows of `titles` spread and complete; each row pairs a step with the
 * title it must get. `translate` turns a step into plain text and throws on a translation error.
 * The same rows serve twice: once as they stand, and once in each of the five states. The last
 * test reads the texts themselves, without any step.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import textsOfSteps from "./en.json" with { type: "json" }
import { formatHarnessStepTitle } from "./formatHarnessStepTitle.ts"
import type { HarnessStep, HarnessStepOf } from "./HarnessStep.ts"

/**
 * `as const` keeps "done" a literal type, so that a spread of this still fits the union
 * `HarnessStep`.
 */
const base = { id: "a", state: "done" } as const
/**
 * Arguments are `unknown` because the rows pass them both as a JSON string and as an object, and
 * both must be read.
 */
const call = (toolName: string, args?: unknown): HarnessStep => ({
  ...base,
  kind: "tool_call",
  toolName,
  arguments: args
})
const command = { ...base, kind: "command_tool", command: "" } as const
/**
 * Null is no limit: while it runs the title is just "Waiting", whereas 90_000 ms gives "Waiting
 * for 1m 30s".
 */
const wait = { ...base, kind: "wait", mode: "time", limitMs: null } as const
/**
 * The double space and the line break are on purpose: the title quotes the first line only, with
 * single spaces, as “Look at”.
 */
const loop = { ...base, kind: "cron", action: "schedule", prompt: "Look  at\nthe milk" } as const
const worktree = { ...base, kind: "tool_call", toolName: "worktree_add", state: "running" } as const
const details = { ...base, kind: "search_tool_functions", mode: "details" } as const
/**
 * The spaces around the name must be gone in the title. Two sources from the same connector must
 * name it once.
 */
const source = { connectorDisplayName: " Notes ", toolDisplayName: "Search" }
const agent = { ...base, kind: "subagent_operation", arguments: null, result: null } as const

/**
 * Numbers in the rows are worked through: 3_905_000 ms are 3600 + 300 + 5 seconds, so "1h 5m 5s",
 * and 30 of 120 files are 25%. The status "constructor" is a name that plain objects inherit, so a
 * lookup by status must not take it for a known one.
 */
const titles: readonly [step: HarnessStep, title: string][] = [
  [{ ...command, command: "cd a && b", displayCommand: "b", description: "Build" }, "Ran b"],
  [{ ...command, command: "make ".repeat(20), description: "Build it all" }, "Build it all"],
  [{ ...command, state: "pending" }, "Running a command"],
  [{ ...command, state: "interrupted" }, "A command failed"],
  [{ ...wait, startTime: 0, endTime: 5000, timedOut: true }, "Waited for 5s, then went on"],
  [{ ...wait, startTime: 0, endTime: 3_905_000 }, "Waited for 1h 5m 5s"],
  [wait, "Waited"],
  [{ ...wait, state: "running" }, "Waiting"],
  [{ ...wait, state: "running", limitMs: 90_000 }, "Waiting for 1m 30s"],
  [
    {
      ...wait,
      state: "running",
      mode: "input",
      targets: ["npm test", "make"].map((label) => ({
        kind: "background_process",
        processId: label,
        label
      }))
    },
    "Waiting for npm test and make"
  ],
  [{ ...loop, schedule: { type: "interval", seconds: 7200 } }, "Scheduled “Look at” every 2 hours"],
  [
    { ...loop, schedule: { type: "interval", seconds: 90 } },
    "Scheduled “Look at” every 90 seconds"
  ],
  [
    { ...loop, schedule: { type: "cron", expression: "0 9 * * *" }, state: "failed" },
    "Couldn’t schedule “Look at” at 0 9 * * *"
  ],
  [
    {
      ...worktree,
      worktreeProgress: { phase: "checking_out", completedFiles: 30, totalFiles: 120 }
    },
    "Checking out files: 30 of 120 (25%)"
  ],
  [{ ...worktree, worktreeProgress: { phase: "checking_out" } }, "Checking out files"],
  [call("list_files"), "Looked through the files"],
  [worktree, "Making a copy of the folder"],
  [call("oska.start_session", '{"title":"Milk"}'), "Started the session “Milk”"],
  [call("oska.create_goal", { objective: "Sell  more\nmilk" }), "Set the goal “Sell more milk”"],
  [call("oska.update_goal", { status: "constructor" }), "Changed the goal"],
  [
    call("oska.set_pull_request_auto_fix", { enabled: false }),
    "Turned off auto-fix for this session"
  ],
  [
    call("oska.set_pull_request_auto_merge", { pull_request: "https://git.test/farm/pull/12" }),
    "Turned on auto-merge for #12"
  ],
  // Without a title of its own it is called by its name.
  [call("oska.set_pull_request_auto_merge", { enabled: false }), "Set pull request auto merge"],
  [call("oska.read_resource", { uri: "knowledge://milk" }), "Read your knowledge"],
  [call("oska.read_resource"), "Read a resource"],
  [{ ...agent, operation: "list" }, "Looked through the agents"],
  [{ ...agent, operation: "spawn", agentName: null }, "Started a helper"],
  [{ ...agent, operation: "spawn", agentName: "Vera" }, "Started Vera"],
  [{ ...details, detailsFunctions: [{ name: "send" }] }, "Looked up how send works"],
  [
    { ...details, detailsFunctions: [{ name: "a" }, { name: "b" }], state: "running" },
    "Looking up how 2 tools work"
  ],
  [
    {
      ...base,
      kind: "inspect_skill",
      skillDisplayName: "log:tasting",
      skillSupportFileDisplayName: "rules.md",
      plugin: { name: "log", displayName: "Cheese log" }
    },
    "Read the skill tasting / rules.md • Cheese log"
  ],
  [
    { ...base, kind: "inspect_tool_output", sources: [source] },
    "Went through results of Notes • Search"
  ],
  [
    {
      ...base,
      kind: "inspect_tool_output",
      sources: [source, { ...source, connectorDisplayName: "Mail" }, source]
    },
    "Went through results of Notes and Mail"
  ]
]

it.each(titles)("%j", (step, title) => {
  expect(translate(step)).toBe(title)
})

/**
 * The type rejects a wrong state but not a forgotten one: a new state has to be added here by
 * hand.
 */
const states: readonly HarnessStepOf<"wait">["state"][] = [
  "pending",
  "running",
  "done",
  "failed",
  "interrupted"
]

it("has words for each state of every step", () => {
  // A brace left over, or a key such as `Chat.step.tool_call` in place of words, marks a title as
  // untranslated. Comparing the list with an empty one shows the bad titles when it fails.
  const untranslated = titles.flatMap(([step]) =>
    states
      .map((state) => translate({ ...step, state }))
      .filter((title) => /[{}]|\w\.\w+_/.test(title))
  )
  expect(untranslated).toEqual([])
})

it("never leaves a state to the words for what is done", () => {
  // Cutting the JSON at its quotes gives keys and values alike; only texts that begin with a
  // choice by state are kept.
  const texts = JSON.stringify(textsOfSteps).split('"')
  const byState = texts.filter((text) => text.startsWith("{state, select,"))
  const others = ["pending", "running", "failed", "interrupted"]
  // Without this, the next check would pass on an empty list.
  expect(byState.length).toBeGreaterThan(0)
  // The space before and the brace after make it a branch of that exact name. A text that lacks
  // one would fall to its `other` branch, and a failed step would read as done.
  expect(byState.filter((text) => !others.every((state) => text.includes(` ${state} {`)))).toEqual(
    []
  )
})

function translate(step: HarnessStep): string {
  const t = createTranslator({
    locale: "en",
    messages: textsOfSteps,
    // By default use-intl only logs a missing message or value and goes on with a fallback;
    // throwing makes the test fail.
    onError: (error) => {
      throw error
    }
  })
  // A title is either finished text or a function that still wants the translator.
  const title = formatHarnessStepTitle(step, "en")
  return typeof title === "string" ? title : title(t)
}
