/*
 * Runs the outbox against a sender that records every try and a store in memory. One test follows
 * a passing failure through its backoff, the other a refusal that outlives the outbox. Both check
 * that a post keeps its id through all tries.
 */
import { expect, it, vi } from "vitest"
import { keepInMemory } from "../../../service/kept/index.ts"
import { refusal } from "../../procedures/examples/refusal.ts"
import { localPostOf, type RoomPost } from "../room/posts.ts"
import { RoomOutbox } from "./RoomOutbox.ts"
import type { UnsentPost } from "./UnsentPost.ts"

const written = (text: string, at = 1) => ({
  projectId: "regatta",
  parentId: null,
  text,
  authorId: "nora",
  at
})

/**
 * `answer` makes a try fail by throwing. Handing the `kept` of one room to the next plays a
 * restart of the page.
 */
function aRoom(answer: (text: string, tries: number) => void, kept = keepInMemory<UnsentPost>()) {
  const tries: { readonly id: string; readonly text: string }[] = []
  const sent: RoomPost[] = []
  const sender = {
    async post(
      projectId: string,
      { parentId, text }: Pick<RoomPost, "parentId" | "text">,
      id = ""
    ) {
      tries.push({ id, text })
      // The try is recorded before this count, so the first one for a text is 1.
      answer(text, tries.filter((one) => one.text === text).length)
      return { ...localPostOf({ projectId, parentId, text, authorId: "nora" }), id }
    }
  }
  // The wake signal here never fires, so a pause ends only by its timer, by `tryAgain` or by
  // `end`.
  const outbox = new RoomOutbox(
    sender,
    kept,
    (post) => sent.push(post),
    () => () => {}
  )
  const statuses = () => Array.from(outbox.getSnapshot().values(), ({ status }) => status)
  return { outbox, tries, sent, kept, statuses }
}

it("sends posts one after the other, and goes on by itself under the same id", async () => {
  vi.useFakeTimers()
  const { outbox, tries, sent, kept, statuses } = aRoom((text, count) => {
    if (text === "one" && count === 1) throw new TypeError("Failed to fetch")
  })
  await outbox.post(written("one"))
  await outbox.post(written("two", 2))
  await vi.waitFor(() => expect(tries.length).toBe(1))
  // “two” has no cause yet because it hasn't been tried: the outbox stays with the first post that
  // is still sending.
  expect(statuses()).toEqual([
    { kind: "sending", cause: "offline" },
    { kind: "sending", cause: null }
  ])
  // Leaves room for the first backoff, which has a base of 2000 ms.
  await vi.advanceTimersByTimeAsync(5000)
  expect(tries.map(({ text }) => text)).toEqual(["one", "one", "two"])
  expect(tries[1]!.id).toBe(tries[0]!.id)
  expect(sent.map(({ text }) => text)).toEqual(["one", "two"])
  expect([outbox.getSnapshot().size, kept.find()]).toEqual([0, []])
  outbox.end()
  vi.useRealTimers()
})

const refuse = (text: string): void => {
  if (text === "no") throw refusal({ code: "FORBIDDEN" })
}

it("keeps what was refused until its author decides, also after a restart", async () => {
  const before = aRoom(refuse)
  await before.outbox.post(written("no"))
  await before.outbox.post(written("yes", 2))
  await vi.waitFor(() => expect(before.sent.length).toBe(1))
  // A refused post is no longer “sending”, so the loop passes over it and “yes” still goes out.
  const notSent = [{ kind: "not_sent", reason: "no_access" }]
  expect(before.statuses()).toEqual(notSent)
  before.outbox.end()

  const after = aRoom(() => {}, before.kept)
  await vi.waitFor(() => expect(after.statuses()).toEqual(notSent))
  // Taking up the kept posts doesn't retry a refused one; that needs `tryAgain`.
  expect(after.tries).toEqual([])
  after.outbox.tryAgain(before.tries[0]!.id)
  await vi.waitFor(() => expect(after.sent.length).toBe(1))
  expect(after.tries).toEqual([before.tries[0]])
  after.outbox.end()
})
