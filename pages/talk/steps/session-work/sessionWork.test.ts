/*
 * Covers what the session adds to the steps of a conversation: pictures for agents, outcomes of
 * processes, the targets of a wait and the merging of two waits. The functions are pure, so plain
 * objects stand in for a session, and some checks are about object identity, not just equal
 * content.
 */
import { expect, it } from "vitest"
import type { HarnessStep } from "../HarnessStep.ts"
import { AGENT_ICON_COUNT, getAgentIconIndex, getDistinctAgentIconIndices } from "./agentIcons.ts"
import { getBackgroundProcessOutcome, getWaitTargetGroups, mergeWaitSteps } from "./waitTargets.ts"
import { withSessionWork } from "./withSessionWork.ts"

it("gives agents pictures of their own while there are enough", () => {
  const ids = Array.from({ length: AGENT_ICON_COUNT }, (_, index) => `agent-${index * 7}`)
  const indices = getDistinctAgentIconIndices(ids)
  expect(new Set(indices.values()).size).toBe(AGENT_ICON_COUNT)
  // The ids are sorted before pictures are given out, so turning them round changes nothing.
  expect(getDistinctAgentIconIndices(ids.toReversed())).toEqual(indices)
  // One agent more than there are pictures has to share one. The search for a free picture must
  // also end when none is left.
  expect(getDistinctAgentIconIndices([...ids, "one more"]).size).toBe(AGENT_ICON_COUNT + 1)
  expect(getDistinctAgentIconIndices(["Vera"]).get("Vera")).toBe(getAgentIconIndex("Vera"))
})

// An exit code counts only for a completed process. With any other status it contradicts the
// status, and the outcome is unknown.
it.each([
  ["running", null, "running"],
  ["completed", 0, "succeeded"],
  ["completed", 2, "failed"],
  ["completed", null, "unknown"],
  ["failed", null, "failed"],
  ["failed", 1, "unknown"],
  ["stopped", null, "stopped"]
])("a process that is %s with code %s is %s", (status, exitCode, outcome) => {
  expect(getBackgroundProcessOutcome({ status, exitCode })).toBe(outcome)
})

it("completes steps with what the session knows", () => {
  const wait: HarnessStep = {
    id: "w",
    kind: "wait",
    state: "running",
    mode: "input",
    limitMs: null
  }
  const start: HarnessStep = {
    id: "p",
    kind: "process_operation",
    state: "done",
    operation: "start",
    processId: "1",
    arguments: null,
    result: null
  }
  const thought: HarnessStep = { id: "t", kind: "reasoning", state: "done", content: "" }
  const steps = [thought, start, wait]
  const serve = {
    processId: "1",
    command: "cd /farm && npm run dev",
    status: "running",
    exitCode: null
  }
  const subagents = ["Vera", "Ida", "Max"].map((name) => ({
    subagentId: name,
    name,
    state: name === "Ida" ? "waiting" : "running"
  }))
  const [sameThought, started, waiting] = withSessionWork(steps, {
    backgroundProcesses: [serve, { ...serve, processId: "2", status: "stopped" }],
    subagents
  })
  // `toBe` asks for the very same object, as a step without session work is not to be copied.
  expect(sameThought).toBe(thought)
  expect(started).toEqual({ ...start, workOutcome: "running" })
  const targets = waiting?.kind === "wait" ? (waiting.targets ?? []) : []
  // The second process has stopped, so nobody waits for it. The label of the first leaves out the
  // change of directory.
  expect(targets.map(({ label }) => label)).toEqual(["npm run dev", "Vera", "Ida", "Max"])
  // Four targets are one too many to name each: the three agents are counted, while the only
  // process keeps its name.
  expect(getWaitTargetGroups(targets)).toEqual([
    { kind: "target", target: targets[0] },
    { kind: "agent_count", targets: targets.slice(1) }
  ])
  // Without any session work even the array is the one passed in.
  expect(withSessionWork(steps, { backgroundProcesses: [], subagents: [] })).toBe(steps)
})

it("makes one wait of two", () => {
  const first = { id: "a", kind: "wait", mode: "input", limitMs: 5 } as const
  // `toStrictEqual` also fails on keys that are set to `undefined`, so `endTime` and `timedOut` of
  // the first wait have to be gone altogether.
  expect(
    mergeWaitSteps(
      { ...first, state: "done", startTime: 1, endTime: 6, timedOut: true },
      { ...first, id: "b", state: "running", startTime: 7 }
    )
  ).toStrictEqual({ ...first, state: "running", startTime: 1 })
})
