/*
 * Checks how activities become steps. A table first tests the state alone, with each part
 * converted twice: while things may still go on, and when all is treated as ended. Two steps are
 * then compared field by field, and last comes the merging of times. The parts at the top are
 * small valid examples which the cases spread and vary, so that a case names just what differs.
 */
import { expect, it } from "vitest"
import type { ActivityPart } from "./activityParts.ts"
import { activityPartToHarnessStep, mergeActivityTiming } from "./activitySteps.ts"

/**
 * The leading `cd` and the `-C log` are there to be cut away: the test of the fields expects "git
 * status" as the short form.
 */
const command = {
  type: "command_tool_call",
  id: "a",
  command: "cd /farm && git -C log status",
  status: "running"
} as const
const file = {
  type: "file_tool_call",
  id: "a",
  kind: "read",
  operations: [],
  isDone: true
} as const
const spawn = {
  type: "subagent_spawn_activity",
  id: "a",
  agentName: "Vera",
  task: "Count",
  state: "running"
} as const
const compaction = { type: "compaction", id: "a", status: "running" } as const

/**
 * `atEnd` is given only where the end changes the state. Elsewhere it defaults to `state`, which
 * proves that "pending", "failed" and "done" outlast the end.
 */
const steps: readonly [situation: string, part: ActivityPart, state: string, atEnd?: string][] = [
  ["a running command", command, "running", "interrupted"],
  [
    "a command to confirm, though interrupted",
    { ...command, confirmationStatus: "pending", isInterrupted: true },
    "pending"
  ],
  [
    "a refused and interrupted command",
    { ...command, confirmationStatus: "denied", isInterrupted: true },
    "interrupted"
  ],
  ["a refused command", { ...command, confirmationStatus: "denied" }, "failed"],
  ["a read without a word on success", file, "done"],
  ["a failed read", { ...file, success: false }, "failed"],
  ["a read under way", { ...file, isDone: false }, "running", "interrupted"],
  ["a refused edit", { ...file, kind: "edit", confirmationStatus: "denied" }, "failed"],
  ["an agent to confirm", { ...spawn, state: "pending" }, "pending"],
  ["an agent that starts", spawn, "running", "interrupted"],
  ["a summary under way", compaction, "running", "failed"],
  ["a finished summary", { ...compaction, status: "completed" }, "done"]
]

it.each(steps)("shows %s", (_situation, part, state, atEnd = state) => {
  const getState = (treatActivitiesAsTerminal: boolean) =>
    activityPartToHarnessStep(part, { treatActivitiesAsTerminal }).state
  expect([getState(false), getState(true)]).toEqual([state, atEnd])
})

// toStrictEqual tells a missing key from one that is undefined, so a leftover `output` or an empty
// `description` would fail here.
it("keeps what there is, and no field without a value", () => {
  const options = { treatActivitiesAsTerminal: false }
  const warnings = ["Slow"]
  expect(
    activityPartToHarnessStep({ ...command, description: "", startTime: 5, warnings }, options)
  ).toStrictEqual({
    id: "a",
    kind: "command_tool",
    state: "running",
    command: command.command,
    displayCommand: "git status",
    startTime: 5,
    warnings
  })
  // A launch that waits for the user names the callback it waits for. `arguments` and `result`
  // must stay, as null is a value and not an absence.
  expect(
    activityPartToHarnessStep({ ...spawn, state: "pending", childSessionId: "s" }, options)
  ).toStrictEqual({
    id: "a",
    kind: "subagent_operation",
    state: "pending",
    pendingCallbackName: "ask_user_confirmation",
    operation: "spawn",
    agentName: "Vera",
    launchDetails: { task: "Count" },
    subagentId: "s",
    arguments: null,
    result: null
  })
})

it("lasts from the first start to the last end", () => {
  expect(mergeActivityTiming({ startTime: 4 }, { startTime: 2, endTime: 9 })).toStrictEqual({
    startTime: 2,
    endTime: 9
  })
  // Zero is a real time, which a test for truthiness would lose.
  expect(mergeActivityTiming({}, { startTime: 0 })).toStrictEqual({ startTime: 0 })
})
