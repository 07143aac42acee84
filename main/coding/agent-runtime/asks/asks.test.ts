/*
 * Follows a callback, the runtime's question to the user, from being shown to being answered. The
 * first tests turn callbacks into what a transcript shows. The next ones turn answers into the
 * runtime's output and read finished callbacks back as outcomes. The last sends an answer over a
 * stub connection. All of them build on the same small makers of approvals, questions and
 * callbacks, so a changed default there reaches many expectations.
 */
import { expect, it } from "vitest"
import type { AppServerCallback } from "#shared/desktop/agent-runtime/callbacks.ts"
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import { aState } from "../fixtures/aState.ts"
import { replicaStateFromWire } from "../replica/replicaStateFromWire.ts"
import { callbackChunk } from "./callbackChunk.ts"
import { callbackOutputForKind } from "./callbackOutputForKind.ts"
import { pendingAskOutcome } from "./pendingAskOutcome.ts"
import { respondToCallback } from "./respondToCallback.ts"

/**
 * Offers three choices and requires no permissions by default. A test overrides only the fields it
 * is about.
 */
const approval = (
  fields: Partial<Extract<AppServerCallback["detail"], { kind: "approval" }>> = {}
): AppServerCallback["detail"] => ({
  kind: "approval",
  effect: { toolName: "Edit", kind: "file_edit" },
  choices: ["approve", "approve_for_session", "deny"],
  requiredPermissions: [],
  ...fields
})
/**
 * One option has a description and a recommendation, the other has neither, so one question covers
 * both the filled and the empty case.
 */
const questions: AppServerCallback["detail"] = {
  kind: "user_input",
  questions: [
    {
      question: "Which database?",
      options: [{ label: "SQLite", description: "One file", recommended: true }, { label: "None" }],
      multiSelect: true
    }
  ]
}
/**
 * The session is "child", a name the last test relies on to see where an answer goes.
 */
const aCallback = (
  detail: AppServerCallback["detail"],
  state: AppServerCallback["state"] = { status: "open" }
): AppServerCallback => ({ callbackId: "c1", sessionId: "child", detail, state })
const answered = (output: unknown): AppServerCallback["state"] => ({ status: "answered", output })

it("shows what is to be allowed, and for how long", () => {
  const edit = { filePath: "/a.ts", oldString: "1", newString: "2" }
  const effect = { toolName: "Edit", kind: "file_edit", input: edit }
  // The old and new strings of the input come out as a single entry in changes. Only the choice
  // for the session has a scopeLabel, and with no permission pattern to name, it falls back to the
  // tool: "all Edit calls".
  expect(callbackChunk(aCallback(approval({ effect })))).toEqual({
    type: "task_callback",
    callbackName: "ask_user_permission",
    callbackId: "c1",
    result: { status: "pending" },
    input: {
      effect: {
        toolName: "Edit",
        kind: "file_edit",
        display: { summary: "Edit" },
        detail: {
          kind: "file_edit",
          filePath: "/a.ts",
          changes: [{ oldString: "1", newString: "2" }]
        }
      },
      options: [
        { optionId: "approve", kind: "allow_once", label: "Allow once" },
        {
          optionId: "approve_for_session",
          kind: "allow_session",
          label: "Allow for remainder of this session",
          scopeLabel: "all Edit calls"
        },
        { optionId: "deny", kind: "deny", label: "Deny" }
      ]
    }
  })
})

const forSession = { choices: ["approve_for_session" as const] }
/**
 * Has no scopeLabel. toEqual would report an unexpected one, so the second case below also proves
 * that none is made up.
 */
const allowSession = {
  optionId: "approve_for_session",
  kind: "allow_session",
  label: "Allow for remainder of this session"
}
it.each([
  {
    when: "no choice is known",
    detail: approval({ choices: ["cancel_turn"] }),
    options: [
      { optionId: "approve", kind: "allow_once", label: "Allow once" },
      { optionId: "deny", kind: "deny", label: "Deny" }
    ]
  },
  {
    when: "only another choice would be remembered",
    detail: approval({ ...forSession, grantScopes: { approve: [{ kind: "tool" }] } }),
    options: [allowSession]
  },
  {
    when: "what is remembered has names",
    detail: approval({
      ...forSession,
      requiredPermissions: [{ sessionPattern: "" }, { sessionPattern: "src/**" }]
    }),
    options: [{ ...allowSession, scopeLabel: "src/**" }]
  }
])("offers the right answers when $when", ({ detail, options }) => {
  const offered = callbackChunk(aCallback(detail))?.input["options"]
  expect(offered).toEqual(options)
})

it("asks questions with their descriptions beside them", () => {
  // The three lists run side by side by index. "None" therefore holds its place with null and
  // false rather than being left out.
  expect(callbackChunk(aCallback(questions))?.input).toEqual({
    questions: [
      {
        question: "Which database?",
        options: ["SQLite", "None"],
        optionDescriptions: ["One file", null],
        recommendedOptions: [true, false],
        multiSelect: true
      }
    ]
  })
})

// A row has either an output or an error. The rows on confirmation show that a reason becomes
// feedback only with a no; with a yes it is dropped. In the last row the typed answer is blank, so
// the selected labels are joined to "A, B".
it.each<{ answer: CallbackAnswer; kind?: string; output?: unknown; error?: string }>([
  { answer: { optionId: "cancel_turn" }, output: { decision: { type: "cancel_turn" } } },
  { answer: { optionId: "later" }, error: "Unknown permission option: later" },
  {
    answer: { confirmed: false, reason: "Not there" },
    output: { decision: { type: "deny" }, feedback: "Not there" }
  },
  {
    answer: { confirmed: true, reason: "Well" },
    output: { decision: { type: "approve" } }
  },
  {
    answer: { answers: [], canceled: false },
    error: "Approval callback requires a permission result"
  },
  {
    kind: "user_input",
    answer: { confirmed: true },
    error: "User-input callback requires question answers"
  },
  {
    kind: "user_input",
    answer: { answers: [{ question: "?", answer: " ", selected: ["A", "B"] }], canceled: false },
    output: {
      result: { answers: [{ question: "?", answer: "A, B", isOther: false }], cancelled: false }
    }
  }
])("$answer becomes $output$error", ({ kind = "approval", answer, output, error }) => {
  // toThrow with a string looks for it within the message. Outputs are written without their type,
  // which is always the kind asked for and is added here.
  if (error) expect(() => callbackOutputForKind(kind, answer)).toThrow(error)
  else expect(callbackOutputForKind(kind, answer)).toEqual({ type: kind, ...(output as {}) })
})

const yes = { type: "approval", decision: { type: "approve" } }
const dismissed = { type: "user_input", result: { answers: [], canceled: true } }
// The output "?" fits no schema. For an approval that counts as declined, so that nothing
// unreadable passes for a yes; for questions it is just answered. An expiry with an empty reason
// is reported with null.
it.each([
  { detail: approval(), state: answered(yes), outcome: { kind: "answered", isDeclined: false } },
  { detail: approval(), state: answered("?"), outcome: { kind: "answered", isDeclined: true } },
  { detail: questions, state: answered("?"), outcome: { kind: "answered", isDeclined: false } },
  { detail: questions, state: answered(dismissed), outcome: { kind: "cancelled", reason: null } },
  {
    detail: questions,
    state: { status: "expired" as const, reason: "" },
    outcome: { kind: "expired", reason: null }
  }
])("$detail.kind $state ended as $outcome", ({ detail, state, outcome }) => {
  expect(pendingAskOutcome(aCallback(detail, state))).toEqual(outcome)
})

it("answers the session that asks, also when the question is no longer open", async () => {
  const sent: unknown[] = []
  // Records the arguments of each request as one list, so method and parameters are compared
  // together.
  const connection = {
    request: async (...request: readonly unknown[]) => void sent.push(request)
  }
  const entry = {
    ...aCallback(approval()),
    type: "callback" as const,
    id: "e1",
    createdAt: 1,
    updatedAt: 1,
    generationStatus: "completed" as const
  }
  // The cursor says that older history exists beyond what is loaded. It shows up as
  // historyTruncated in the failure below.
  const state = replicaStateFromWire(aState({ history: [entry], historyBeforeCursor: "older" }))
  const result = { confirmed: true }
  const trail = { route: "attached", sessionSwitched: false, requestedFor: "own" }
  await respondToCallback(connection, state, { callbackId: "c1", result }, trail)
  // The request names the session of the callback, "child". The bare confirmation has become the
  // same output as an explicit approve.
  expect(sent).toEqual([
    ["callback/result", { sessionId: "child", result: { callbackId: "c1", output: yes } }]
  ])
  // No entry has the id "c2". The rejection has to carry that id and the whole trail it was given;
  // toMatchObject lets it hold more.
  await expect(
    respondToCallback(connection, state, { callbackId: "c2", result }, trail)
  ).rejects.toMatchObject({ callbackId: "c2", diagnosis: { ...trail, historyTruncated: true } })
})
