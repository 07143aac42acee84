/*
 * Checks the decisions behind undoing without drawing anything. One table feeds each undo result
 * to both `toStep` and `toShownStatus`, as the same result drives the way back and the status on
 * the page. The other tests follow `putBackNewestFirst` through a stop, a resumption and an early
 * end, and check which calls `readRewound` finds from a message on.
 */
import { describe, expect, it } from "vitest"
import type { UndoResult, UndoStatus } from "#shared/desktop/computer-access/UndoRow.ts"
import { aMessage } from "#shared/records/chat/fixtures/aMessage.ts"
import { putBackNewestFirst, type PutBackProgress } from "./rewind/putBackNewestFirst.ts"
import { readRewound } from "./rewind/readRewound.ts"
import { toShownStatus } from "./toShownStatus.ts"
import { toStep } from "./toStep.ts"

const undone: UndoResult = { type: "undone", trashedCount: 0 }
const changed: UndoResult = { type: "changed", paths: ["~/plan.md"], changedCount: 1 }
const incomplete: UndoResult = { type: "incomplete", paths: ["~/plan.md"], leftCount: 1 }
const expired: UndoStatus = { state: "expired" }
/**
 * With null there is no record of changes, which counts as skipped; a status tells why it was
 * refused.
 */
const refused = (status: UndoStatus | null): UndoResult => ({ type: "not_undoable", status })

// Without `shown`, the status is expected to stay undoable. The expired row names no reason, since
// `toEqual` treats a missing field and an undefined one alike.
it.each<{ result: UndoResult | null; step: object; shown?: UndoStatus }>([
  { result: null, step: { type: "unanswered" } },
  { result: undone, step: { type: "put_back" }, shown: { state: "undone" } },
  { result: changed, step: changed },
  { result: incomplete, step: incomplete },
  { result: { type: "failed" }, step: { type: "not_undoable", reason: "undoFailed" } },
  { result: refused(null), step: { type: "skipped" }, shown: { state: "unavailable" } },
  {
    result: refused({ state: "undone" }),
    step: { type: "skipped" },
    shown: { state: "undone" }
  },
  { result: refused(expired), step: { type: "not_undoable" }, shown: expired }
])("reads $result", ({ result, step, shown = { state: "undoable" } }) => {
  expect(toStep(result)).toEqual(step)
  expect(toShownStatus({ state: "undoable" }, result)).toEqual(shown)
  // A status that is not undoable stays as it is, whatever the result says.
  expect(toShownStatus(expired, result)).toEqual(expired)
})

describe("putBackNewestFirst", () => {
  const start: PutBackProgress = { answeredCount: 0, putBackCount: 0, stop: null }
  // Already the newest first: the function keeps the order it is given.
  const toolCallIds = ["third", "second", "first"]

  it("stops at what somebody has changed, and goes on from there", async () => {
    const results = new Map([
      ["third", undone],
      ["second", refused(null)],
      ["first", changed]
    ])
    const asked: string[] = []
    const undo = async (toolCallId: string) => {
      asked.push(toolCallId)
      return results.get(toolCallId) ?? null
    }
    const stopped = await putBackNewestFirst({ toolCallIds, undo }, start, () => true)
    // "third" is put back and "second" skipped, so two are answered but one put back. "first" is
    // not counted, which makes it the next to be tried.
    expect(stopped).toEqual({ answeredCount: 2, putBackCount: 1, stop: changed })
    results.set("first", undone)
    const ended = await putBackNewestFirst({ toolCallIds, undo }, stopped!, () => true)
    expect(ended).toEqual({ answeredCount: 3, putBackCount: 2, stop: null })
    // The second run slices off two answered calls and asks for "first" alone.
    expect(asked).toEqual([...toolCallIds, "first"])
  })

  it.each([
    {
      when: "nobody can be asked",
      isOpen: true,
      ended: { ...start, stop: { type: "unanswered" } }
    },
    { when: "nobody waits for it any more", isOpen: false, ended: null }
  ])("undoes nothing more when $when", async ({ isOpen, ended }) => {
    const asked: string[] = []
    const undo = async (toolCallId: string) => {
      asked.push(toolCallId)
      // A rejected undo becomes null and then "unanswered", so the run ends with a stop and does
      // not throw.
      if (isOpen) throw new Error("The port is closed")
      return undone
    }
    expect(await putBackNewestFirst({ toolCallIds, undo }, start, () => isOpen)).toEqual(ended)
    // Either way the run ends after one call. When nobody waits, even a successful undo gives null
    // instead of progress.
    expect(asked).toEqual(["third"])
  })
})

const call = (id: string) => ({ type: "tool_call", id, name: "bash", isDone: true }) as const

it("finds the calls that a chat loses with a message, and knows when they are others", () => {
  const messages = [
    aMessage({ id: "1" }),
    aMessage({ id: "2", contentChunks: [call("a")] }),
    aMessage({ id: "3" }),
    aMessage({ id: "4", contentChunks: [call("b"), { type: "text", text: "" }, call("c")] })
  ]
  // Calls come in the order of the messages and their chunks; the text between "b" and "c" adds
  // nothing.
  expect(readRewound(messages, "4")?.callIds).toEqual(["b", "c"])
  expect(readRewound(messages, "2")?.callIds).toEqual(["a", "b", "c"])
  expect(readRewound(messages, "5")).toBeNull()
  // `with` copies the list, so the old one can still be compared. The new message 4 has no calls,
  // which leaves only "a" in the key.
  const again = messages.with(3, aMessage({ id: "4", version: 2 }))
  expect(readRewound(again, "1")?.key).not.toBe(readRewound(messages, "1")?.key)
})
