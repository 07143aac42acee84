/*
 * Tests the functions behind the steps of an answer: preparing them, naming their plugins,
 * measuring them, and making the key and the text of the line above them. Small builders make the
 * steps, and most expectations are short strings.
 */
import { expect, it } from "vitest"
import type { HarnessStep, HarnessStepState, RootTranslator } from "../../steps/index.ts"
import { getCollapsedHeaderDisplayKey, getStepCenterFingerprint } from "./collapsedHeaderKeys.ts"
import { getHarnessStepsDuration } from "./headerPresentation.ts"
import { namePlugins } from "./namePlugins.ts"
import { prepareHarnessSteps } from "./prepareHarnessSteps.ts"
import { formatCompletedSteps } from "./summaryCategories.ts"

/**
 * The content is also the id, so two thoughts in one case need different contents.
 */
const thought = (content: string, state: HarnessStepState): HarnessStep => ({
  id: content,
  kind: "reasoning",
  content,
  state
})
/**
 * The id and the command stay fixed, so that only state and output make a difference.
 */
const command = (state: HarnessStepState, output = ""): HarnessStep => ({
  id: "command",
  kind: "command_tool",
  command: "ls",
  output,
  state
})
const generic = (state: HarnessStepState): HarnessStep => ({
  id: "generic",
  kind: "generic_action",
  state
})
/**
 * The state is also the id, which makes a failed step and its retry two steps of one kind.
 */
const knowledge = (state: HarnessStepState): HarnessStep => ({
  id: state,
  kind: "knowledge_file_change",
  operations: [],
  state
})

/**
 * The turn has to be ended explicitly: in cases without options, running steps keep running.
 */
const isOver = { isActive: false }

// A failed step gives way to a retry that is done, stays beside one that runs, and stands alone
// when the turn ends before the retry does. Blank thoughts disappear, and thoughts around a
// generic action become one. A thought at the end counts as running even if it came as done,
// unless the user is being asked. Both callbacks end the thought, but only the desktop approval
// ends the command too.
it.each<{
  when: string
  steps: HarnessStep[]
  options?: Parameters<typeof prepareHarnessSteps>[1]
  shown: string[]
}>([
  {
    when: "a retry has worked",
    steps: [knowledge("failed"), knowledge("done")],
    shown: ["knowledge_file_change done"]
  },
  {
    when: "a retry runs",
    steps: [knowledge("failed"), knowledge("running")],
    shown: ["knowledge_file_change failed", "knowledge_file_change running"]
  },
  {
    when: "a retry never ended",
    steps: [knowledge("failed"), knowledge("running")],
    options: isOver,
    shown: ["knowledge_file_change failed"]
  },
  {
    when: "the turn is over",
    steps: [command("running")],
    options: isOver,
    shown: ["command_tool done"]
  },
  {
    when: "the user is asked",
    steps: [command("running"), thought("a", "running")],
    options: { pendingCallbackName: "ask_user_question" },
    shown: ["command_tool running", "a done"]
  },
  {
    when: "the desktop has to allow it",
    steps: [command("running"), thought("a", "running")],
    options: { pendingCallbackName: "await_desktop_approval" },
    shown: ["command_tool done", "a done"]
  },
  {
    when: "it thinks around something general",
    steps: [thought("a", "done"), generic("running"), thought("b", "running")],
    shown: ["a\n\nb running"]
  },
  {
    when: "nothing has followed a thought yet",
    steps: [thought(" ", "done"), command("done"), thought("a", "done")],
    shown: ["command_tool done", "a running"]
  }
])("prepares the steps when $when", ({ steps, options, shown }) => {
  const prepared = prepareHarnessSteps(steps, options)
  // Thoughts are told by their content and other steps by their kind, each followed by the state.
  expect(
    prepared.map((step) => `${step.kind === "reasoning" ? step.content : step.kind} ${step.state}`)
  ).toEqual(shown)
})

it("names plugins that it knows, and gives the same list when there are none", () => {
  const plugin = { name: "log" }
  const steps: HarnessStep[] = [
    { id: "a", kind: "tool_call", toolName: "read", plugin, state: "done" }
  ]
  const directory = new Map([["log", { displayName: "Cheese log", icon: null }]])
  expect(namePlugins({ directory, steps })).toMatchObject([
    { plugin: { name: "log", displayName: "Cheese log" } }
  ])
  // Asks for the very same array, not an equal one, so that whatever depends on its identity is
  // not worked out again.
  expect(
    namePlugins({ directory: new Map([["x", { displayName: "X", icon: null }]]), steps })
  ).toBe(steps)
})

// 59,600 ms rounds to 60 seconds and has to read "1m", not "60s". Without an end there is no
// duration.
it.each([
  { endTime: 9000, duration: "9s" },
  { endTime: 59_600, duration: "1m" },
  { endTime: 7_200_000, duration: "2h" },
  { endTime: undefined, duration: null }
])("lasts $duration", ({ endTime, duration }) => {
  const step = { ...command("done"), startTime: 0, endTime }
  expect(getHarnessStepsDuration([step], "en")).toBe(duration)
})

it("knows when the line above the steps has something else to show", () => {
  const summary = { state: "working", activeStepCount: 2, center: null, integrations: [] } as const
  expect(getCollapsedHeaderDisplayKey(summary)).toBe("working:2:none:none:none:none::none")
  // Only the length of the output is in the fingerprint; 1 against 2 is enough to tell these
  // apart.
  expect(getStepCenterFingerprint(command("running", "a"))).not.toBe(
    getStepCenterFingerprint(command("running", "ab"))
  )
  // Two separate objects with equal fields have to match, as the fingerprint goes by value and not
  // by identity.
  expect(getStepCenterFingerprint(generic("running"))).toBe(
    getStepCenterFingerprint(generic("running"))
  )
})

it("sums up a search through everything as a search, whichever connector offers it", () => {
  const connector = { name: "oska" }
  const search: HarnessStep = {
    id: "search",
    kind: "tool_call",
    toolName: "unified_search",
    connector,
    state: "done"
  }
  const page: HarnessStep = { ...search, id: "page", toolName: "oska_create_page" }
  // Gives back the key itself, so the expectations check which translation is chosen and not its
  // wording.
  const t = ((key: string) => key) as unknown as RootTranslator
  const sumUp = (steps: readonly HarnessStep[]) => {
    // The result is either finished text or a function that still needs a translator; both end up
    // as a string here.
    const line = formatCompletedSteps(steps, "en", 120)
    return typeof line === "string" ? line : line(t)
  }
  // A single search goes by its own title, while the other call of the same connector is summed up
  // as a connector action.
  expect(sumUp([search, page])).toBe(
    "Code.session.thread.tool_call.unified_search · Chat.tool.summary.completed_connector_action"
  )
  // Two searches are counted together as searches, and their shared connector does not turn them
  // into connector actions.
  expect(sumUp([search, search])).toBe("Chat.tool.summary.completed_searches")
})
