/*
 * Checks the pure decisions behind the skill card without a browser: what is sent back, when it is
 * sent by itself, and which status a skill shows. `aRequest` builds the shared starting point, in
 * which "c" is on already, and each table row changes just what it is about.
 */
import { expect, it } from "vitest"
import {
  getEnableSkillAutoResumePlan,
  getEnableSkillCardStatus,
  getEnableSkillResumeResult
} from "./enableSkillPlan.ts"

/**
 * A pair of id and skill, the form that the `Map` constructor takes.
 */
const skill = (skillId: string, isEnabled = false) => [skillId, { skillId, isEnabled }] as const

const aRequest = ({
  enabled = [],
  skipped = [],
  ids = ["a", "b", "c"]
}: {
  readonly enabled?: readonly string[]
  readonly skipped?: readonly string[]
  readonly ids?: readonly string[]
}) => ({
  requestedSkillIds: ids,
  skillByRequestedId: new Map([skill("a"), skill("b"), skill("c", true)]),
  enabledRequestedSkillIds: new Set(enabled),
  skippedRequestedSkillIds: new Set(skipped)
})

// In the first row "b" and "c" are on and "a" is undecided: 2 of 3, so the result is null. Being
// on outranks a skip, and the lists follow the request, not the order of the choices: "x" comes
// before "a" though "a" was skipped first.
it.each([
  { when: "one is open", choices: { enabled: ["b"] }, result: null },
  {
    when: "one was on before",
    choices: { enabled: ["b", "a"] },
    result: { enabledSkillIds: ["a", "b", "c"], deniedSkillIds: [] }
  },
  {
    when: "one was skipped, then switched on",
    choices: { enabled: ["b"], skipped: ["b", "a"] },
    result: { enabledSkillIds: ["b", "c"], deniedSkillIds: ["a"] }
  },
  {
    when: "one does not exist",
    choices: { ids: ["x", "a"], skipped: ["a", "x"] },
    result: { enabledSkillIds: [], deniedSkillIds: ["x", "a"] }
  }
])("goes on with what was decided: $when", ({ choices, result }) => {
  expect(getEnableSkillResumeResult(aRequest(choices))).toEqual(result)
})

// The default choices switch on "a" and "b", and "c" is on already, so a row that changes just the
// state is idle for that reason alone. An empty request is submitted even before the skills are
// known.
it.each([
  { when: "all is decided", plan: "submit" },
  { when: "the skills are not known", state: { isSkillQueryReady: false }, plan: "idle" },
  { when: "one is open", choices: { enabled: ["b"] }, plan: "idle" },
  { when: "it was sent", state: { hasSubmittedResume: true }, plan: "idle" },
  { when: "an answer is on its way", state: { isGenerating: true }, plan: "idle" },
  { when: "the chat can only be read", state: { isReadOnly: true }, plan: "idle" },
  {
    when: "it was answered",
    state: { part: { result: { status: "canceled" as const } } },
    plan: "idle"
  },
  {
    when: "nothing was asked for",
    choices: { ids: [] },
    state: { isSkillQueryReady: false },
    plan: "submit empty"
  }
])("$when: $plan", ({ choices = { enabled: ["a", "b"] }, state, plan }) => {
  const given = getEnableSkillAutoResumePlan({
    ...aRequest(choices),
    hasSubmittedResume: false,
    isGenerating: false,
    isReadOnly: false,
    isSkillQueryReady: true,
    part: { result: { status: "pending" } },
    ...state
  })
  const isEmpty = given.type === "submit" && given.shouldLogEmptyRequest
  expect(given.type + (isEmpty ? " empty" : "")).toBe(plan)
})

/**
 * The order is the order in which the facts are checked, each with the status it leads to.
 */
const facts = [
  ["isSubmittedMalformed", "error"],
  ["isEnabled", "enabled"],
  ["isSkipped", "skipped"],
  ["isSkillQueryReady", "waiting"],
  ["isUnavailable", "unavailable"],
  ["hasEnableError", "enable_failed"],
  ["isPending", "waiting"]
] as const

it("shows the first thing that holds for a skill", () => {
  // Everything holds but what comes before.
  const skill = Object.fromEntries(
    facts.map(([fact]) => [fact, fact !== "isSkillQueryReady"])
  ) as Record<(typeof facts)[number][0], boolean>
  const shown = facts.map(([fact]) => {
    const status = getEnableSkillCardStatus(skill)
    // Clears the fact that has just been seen, so the next one decides. `isSkillQueryReady` works
    // the other way round: it counts while false and is cleared by becoming true. After the last
    // step nothing holds, and "enable_required" is left.
    skill[fact] = fact === "isSkillQueryReady"
    return status
  })
  expect(shown).toEqual(facts.map(([, status]) => status))
  expect(getEnableSkillCardStatus(skill)).toBe("enable_required")
})
