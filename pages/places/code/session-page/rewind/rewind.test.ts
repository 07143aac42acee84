import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it, vi } from "vitest"
import type { ThreadItem, UserMessageItem } from "../../../../coding/session/index.ts"
import { findRerunTurn } from "./findRerunTurn.ts"
import { SessionRewind } from "./SessionRewind.ts"

const message = (id: string) => ({ id }) as UserMessageItem
const composer = {
  restoreRewoundMessage: vi.fn<(item: UserMessageItem) => string | null>(),
  keepEditAsDraft: vi.fn()
}
const events = { onClick: vi.fn(), onCancel: vi.fn(), onInterrupt: vi.fn() }
const blocked = () =>
  TRPCClientError.from({
    error: {
      code: -32_000,
      message: "Something runs",
      data: { reason: "background_processes_running", commands: ["npm start"] }
    }
  } as never)

beforeEach(() => {
  vi.resetAllMocks()
  composer.restoreRewoundMessage.mockReturnValueOnce("first draft").mockReturnValue("an edit")
})

const start = () => {
  const rewind = new SessionRewind<string>()
  rewind.start(message("a"), 2, composer, events)
  return rewind
}

it("keeps the draft from before the first of two rewinds", () => {
  const rewind = start()
  rewind.start(message("b"), 0, composer, events)
  expect(events.onCancel.mock.calls).toEqual([["replaced"]])
  rewind.cancel(composer)
  expect(composer.keepEditAsDraft).toHaveBeenCalledExactlyOnceWith("first draft")
})

it("ends when a turn begins, and tells whether something else was being written", () => {
  const rewind = start()
  rewind.turnStarted(composer, events)
  expect(composer.keepEditAsDraft).toHaveBeenLastCalledWith("first draft")
  expect(rewind.getState()).toEqual({ pending: null, cutEntryId: null })
  composer.restoreRewoundMessage.mockReturnValue(null)
  start().turnStarted(composer, events)
  expect(composer.keepEditAsDraft).toHaveBeenLastCalledWith(null)
  expect(events.onInterrupt.mock.calls).toEqual([[true], [false]])
})

it.each([
  { answer: true, outcome: "sent_stopping_background_processes", sends: 2 },
  { answer: false, outcome: "cancelled", sends: 1 },
  { answer: true, startsMeanwhile: true, outcome: "interrupted", sends: 1 }
])("asks before it stops what runs: $outcome", async ({ answer, outcome, sends, ...other }) => {
  const rewind = start()
  const send = vi.fn<() => Promise<void>>().mockRejectedValueOnce(blocked()).mockResolvedValue()
  const confirmStop = vi.fn(async () => {
    if (other.startsMeanwhile) rewind.turnStarted(composer, events)
    return answer
  })
  expect(await rewind.send({ send, confirmStop }, composer, events)).toBe(outcome)
  expect(confirmStop).toHaveBeenCalledExactlyOnceWith(["npm start"])
  expect(send).toHaveBeenCalledTimes(sends)
  expect(rewind.getState().pending === null).toBe(outcome !== "cancelled")
})

it("goes back to the edit when it could not be sent", async () => {
  const rewind = start()
  const send = vi.fn(() => Promise.reject(new Error("Offline")))
  const sending = rewind.send({ send, confirmStop: async () => true }, composer, events)
  expect(rewind.getState().cutEntryId).toBe("a")
  await expect(sending).rejects.toThrow("Offline")
  expect(rewind.getState()).toMatchObject({ cutEntryId: null, pending: { isSending: false } })
})

const answer = (turn: number, fields: object = {}) =>
  ({ type: "assistant-message", turn, isGenerating: false, ...fields }) as ThreadItem
it("finds the turn that has tried it again", () => {
  expect(findRerunTurn([answer(4)], 4)).toBeUndefined()
  const turnError = { message: "Again", code: null }
  const items = [answer(4), answer(5, { turnError }), answer(7, { isGenerating: true })]
  expect(findRerunTurn(items, 4)).toEqual({
    turnError,
    isGenerating: false,
    isLaterTurnStarted: true
  })
})
