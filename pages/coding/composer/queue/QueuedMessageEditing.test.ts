/*
 * Follows one queued message through being held, edited, and saved, cancelled or refused. The fake
 * queue answers only when a test settles its promises, so the states in between can be looked at,
 * and a list of events records what the composer and the page were told.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import type { QueueItem } from "#shared/service/code/messages.ts"
import { QueuedMessageEditing } from "./QueuedMessageEditing.ts"

const item: QueueItem = {
  queueItemId: "q",
  clientMessageId: "m",
  content: [
    { type: "text", text: "old" },
    { type: "resource_id", subType: "attachment", id: "f" }
  ]
}
/**
 * The code goes into the error's data, where CONFLICT is told apart from other refusals.
 */
const refusal = (code: string) =>
  TRPCClientError.from({ error: { code: -1, message: code, data: { code } } } as never)

/** A queue that answers when it is told to, and a composer that only says what was done to it. */
function aQueue() {
  const held = Promise.withResolvers<QueueItem>()
  const saved = Promise.withResolvers<{ queueItemId: string }>()
  const events: string[] = []
  let signal: AbortSignal | undefined
  const saveQueuedMessageEdit = vi.fn(() => saved.promise)
  const editing = new QueuedMessageEditing({
    sessionId: "s",
    actions: {
      startQueuedMessageEdit(_id, _editId, given) {
        // Kept to show whether the message is still held: the editing aborts this signal when it
        // lets go.
        signal = given
        return held.promise
      },
      saveQueuedMessageEdit,
      cancelQueuedMessageEdit: async () => void events.push("left as it was")
    },
    onFailure: (failure) => events.push(failure),
    clearComposer: () => events.push("cleared"),
    focusComposer: () => events.push("focused")
  })
  return { editing, held, saved, events, saveQueuedMessageEdit, isHeld: () => !signal?.aborted }
}
const change = { content: [{ type: "text" as const, text: "new" }], idempotencyKey: "k" }

it("saves a change, with the files that the message had", async () => {
  const { editing, held, saved, saveQueuedMessageEdit, isHeld } = aQueue()
  expect(editing.handleQueuedEditEscape()).toBe(false)
  const started = editing.startEdit(item)
  held.resolve(item)
  await started
  // Not awaited yet, as "submitting" is set before the first wait and would be over afterwards.
  const isSaved = editing.saveEdit(change)
  expect(editing.getState()?.status).toBe("submitting")
  // While a save is under way, Escape is used up but changes nothing.
  expect(editing.handleQueuedEditEscape()).toBe(true)
  saved.resolve({ queueItemId: "q" })
  expect(await isSaved).toBe(true)
  expect([editing.getState(), isHeld()]).toEqual([null, false])
  expect(saveQueuedMessageEdit).toHaveBeenCalledWith(
    expect.objectContaining({ clientMessageId: "m", content: [change.content[0], item.content[1]] })
  )
})

it("saves a change although the connection was lost for a moment", async () => {
  const { editing, held, saved, events, saveQueuedMessageEdit } = aQueue()
  const started = editing.startEdit(item)
  held.resolve(item)
  await started
  // Only the first save is refused. The message is then held again, which the settled promise
  // answers at once, and the second save goes through.
  saveQueuedMessageEdit.mockRejectedValueOnce(refusal("CONFLICT"))
  saved.resolve({ queueItemId: "q" })
  expect(await editing.saveEdit(change)).toBe(true)
  // No failure is reported for the first refusal, and the composer gets the focus because the edit
  // ended while submitting.
  expect(events).toEqual(["focused"])
})

it("leaves the composer alone when nobody waits for the message any more", async () => {
  const { editing, held, events, isHeld } = aQueue()
  const started = editing.startEdit(item)
  // The hold has not been answered yet, so Escape only notes the wish, and the cancelling follows
  // once the answer is there.
  expect(editing.handleQueuedEditEscape()).toBe(true)
  held.resolve(item)
  await started
  // Neither "cleared" nor "focused": the edit never got past "starting", so the composer still
  // holds the user's own draft.
  expect(events).toEqual(["left as it was"])
  expect([editing.getState(), isHeld()]).toEqual([null, false])
})

// The shared promise refuses the repeated save too, so a CONFLICT comes back twice and ends the
// edit as "lost". Another code is not tried again and returns to "editing".
it.each([
  { code: "INTERNAL_SERVER_ERROR", failure: "edit", status: "editing" },
  // Its turn has begun: what was written is something new to say.
  { code: "CONFLICT", failure: "lost", status: undefined }
])("keeps a change that is refused with $code", async ({ code, failure, status }) => {
  const { editing, held, saved, events } = aQueue()
  const started = editing.startEdit(item)
  held.resolve(item)
  await started
  const isSaved = editing.saveEdit(change)
  saved.reject(refusal(code))
  expect(await isSaved).toBe(false)
  expect(events).toContain(failure)
  // Clearing here would throw away the words that the user has yet to send.
  expect(events).not.toContain("cleared")
  expect(editing.getState()?.status).toBe(status)
})
