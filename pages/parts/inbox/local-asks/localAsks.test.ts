/*
 * Checks the way from a raw callback to what a list shows: which asks count as waiting, how an
 * entry is titled, placed and searched, and how an answer reads in one line. The last group checks
 * which websites a lasting browser permission covers. Small builders make the callbacks and
 * options, so each case states only what differs.
 */
import { describe, expect, it } from "vitest"
import type { PendingAsk, PermissionOption } from "#shared/service/code/callbacks.ts"
import { extractPersistentBrowserOrigins } from "./extractPersistentBrowserOrigins.ts"
import { toLocalAsk } from "./localAsk.ts"
import type { LocalAskWords } from "./localAskWords.tsx"
import { chosenAnswerOf, toLocalEntry, toSettledLocalEntry } from "./localEntries.ts"

/**
 * Fixed English words, so the expectations depend on no translation.
 */
const words: LocalAskWords = {
  untitled: "Untitled",
  request: "A request",
  runCommand: (command) => `Run ${command}`,
  useTool: (name) => `Use ${name}`,
  useDesktop: ({ kind }) => kind,
  formatPermissionOption: ({ label }) => label,
  cancelTurn: "Stop",
  answered: "Answered",
  declined: "Denied",
  expired: "Expired",
  cancelled: "Cancelled"
}
/**
 * Pending unless a result is given. The folder ends in a backslash, so finding "shop" also shows
 * that Windows paths and a trailing separator are handled.
 */
const anAsk = (
  callbackName: "ask_user_permission" | "ask_user_question",
  input: Record<string, unknown>,
  result: PendingAsk["callback"]["result"] = { status: "pending" }
): PendingAsk => ({
  sessionId: "s",
  callback: { type: "task_callback", callbackId: "c", callbackName, input, result },
  title: null,
  cwd: "C:\\Work\\shop\\",
  projectId: null,
  openedAt: 1
})
/**
 * The summary equals the name of the tool, which leads to the title "Use Clean" instead of the
 * bare summary.
 */
const permission = {
  reason: "To free space",
  effect: { toolName: "Clean", kind: "other", display: { summary: "Clean" } },
  options: [{ optionId: "approve", kind: "allow_once", label: "Once" }]
}
const questions = {
  questions: [
    { question: "Which?", options: ["One"] },
    { question: "Why?", options: [] }
  ]
}

// Three separate reasons for null: an empty list of questions, input that fails the schema, and a
// status other than pending.
it.each([
  { when: "a question that asks nothing", ask: anAsk("ask_user_question", { questions: [] }) },
  { when: "a wish that cannot be read", ask: anAsk("ask_user_permission", {}) },
  {
    when: "what was answered",
    ask: anAsk("ask_user_permission", permission, { status: "canceled" })
  }
])("does not ask $when", ({ ask }) => {
  expect(toLocalAsk(ask)).toBe(null)
})

it("says who asks for what, and finds it by all its words", () => {
  const entry = toLocalEntry(
    toLocalAsk(anAsk("ask_user_permission", permission))!,
    { kind: "waiting" },
    words
  )
  // The search text holds the whole path and the reason too, though the line shows just the last
  // folder.
  expect(entry).toMatchObject({
    title: "Use Clean",
    where: "shop",
    line: ["Untitled", " · shop"],
    searchText: "Use Clean\nUntitled\nC:\\Work\\shop\\\nTo free space\nClean"
  })
})

it("names no folder of the app's own, in which a session without one works", () => {
  // The last part of this path is a generated id that would tell a reader nothing, so the line
  // ends after the title.
  const cwd = "/home/nora/.oska/scratch/11e040b5-5e80-422f-bcfc-3faaa0b42597"
  const ask = toLocalAsk({ ...anAsk("ask_user_permission", permission), cwd })!
  expect(toLocalEntry(ask, { kind: "waiting" }, words).line).toEqual(["Untitled"])
})

const submitted = (value: unknown) => ({ status: "submitted" as const, value })
describe("the answer in a line", () => {
  // Stopping the turn has its word though the request doesn't list it as an option. An unknown
  // option, or an answer of another shape, gives null.
  it.each([
    { value: { optionId: "approve" }, chosen: "Once" },
    { value: { optionId: "cancel_turn" }, chosen: "Stop" },
    { value: { optionId: "something else" }, chosen: null },
    { value: { confirmed: false, reason: "No" }, chosen: null }
  ])("$value is $chosen", ({ value, chosen }) => {
    const { callback } = anAsk("ask_user_permission", permission, submitted(value))
    expect(chosenAnswerOf({ kind: "approval", callback }, words)).toBe(chosen)
  })

  it("leaves out what was not answered", () => {
    // The first answer is blank, so the line goes straight to the second. The time of closing, 5,
    // becomes the place in the list.
    const answers = [
      { question: "Which?", answer: " " },
      { question: "Why?", answer: "Because" }
    ]
    const ask = anAsk("ask_user_question", questions, submitted({ answers, canceled: false }))
    const settled = {
      ...ask,
      closedAt: 5,
      outcome: { kind: "answered" as const, isDeclined: false }
    }
    const entry = toSettledLocalEntry(
      { key: "k", kind: "user_input", ask: settled, callback: ask.callback },
      words
    )
    expect(entry).toMatchObject({
      placing: { kind: "settled", at: 5 },
      line: ["Untitled", " · Because"]
    })
  })
})

/**
 * Without subjects the list of scopes is empty, which makes the label of the scope count instead.
 */
const grant = (...subjects: readonly string[]): PermissionOption => ({
  optionId: "always",
  kind: "allow_persistent",
  label: "Always",
  grantScopes: subjects.map((subject) => ({ kind: "permission", subject }))
})

describe("websites that an agent may use from now on", () => {
  // In the first case both subjects come down to one origin, which is listed once. In the second,
  // local addresses and a bare "*" grant nothing. The last has a valid site, but an answer for one
  // time lasts for nothing.
  it.each([
    { option: grant("https://docs.example/*", "https://www.docs.example"), sites: 1 },
    { option: grant("http://192.168.0.4/*", "http://localhost:3000", "*"), sites: 0 },
    { option: { ...grant(), scopeLabel: "https://docs.example" }, sites: 1 },
    { option: { ...grant("https://docs.example"), kind: "allow_once" as const }, sites: 0 }
  ])("$option grants $sites", ({ option, sites }) => {
    const toolName = "browser.open"
    const effect = { toolName, kind: "other", display: { summary: toolName } }
    const origins = extractPersistentBrowserOrigins({ effect }, option)
    expect(origins).toEqual(sites === 1 ? ["https://docs.example"] : [])
    // The same option grants no website when the tool isn't one of the browser's.
    const other = { effect: { ...effect, toolName: "bash" } }
    expect(extractPersistentBrowserOrigins(other, option)).toEqual([])
  })
})
