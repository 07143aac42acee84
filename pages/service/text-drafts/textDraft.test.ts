/*
 * Drives a TextDraft through fake time against a small service held in `open`. A save waits there
 * until the test answers it, so a test can type, hold or write as somebody else while it is under
 * way. What was sent gathers in `arrived`, what was put aside for a later page in `kept`, and the
 * service's own text is `head`.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { TextDraft, type KeptText, type SavedText } from "./TextDraft.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const passTime = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const noConnection = new TypeError("Failed to fetch")
const refusal = new Error("CONFLICT")

/** A service that answers when the test says so, refuses a save over another head, and keeps no blanks at the end. */
function open(content = "A") {
  let head: SavedText = { content, versionId: "1", updatedAt: new Date(1) }
  const write = (text: string): SavedText => {
    const next = Number(head.versionId) + 1
    head = { content: text, versionId: String(next), updatedAt: new Date(next) }
    return head
  }
  const arrived: string[] = []
  const kept: (KeptText | null)[] = []
  const waiting: ((outcome: "take" | "lose" | "fail") => void)[] = []
  const draft = new TextDraft(head, {
    save({ content: text, expectedCurrentVersionId }) {
      arrived.push(text)
      const { promise, resolve, reject } = Promise.withResolvers<SavedText>()
      // Versions are compared when the test answers, not when the save comes in, so a write
      // between the two gets it refused as well.
      waiting.push((outcome) => {
        if (outcome === "fail") reject(noConnection)
        else if (head.versionId !== expectedCurrentVersionId) reject(refusal)
        else {
          // "lose" writes too and then reports a lost connection: the text has arrived, but the
          // draft can't know.
          const saved = write(text.trimEnd())
          if (outcome === "take") resolve(saved)
          else reject(noConnection)
        }
      })
      return promise
    },
    readCurrent: async () => head,
    isConflict: (error) => error === refusal,
    onSaved() {},
    keep: (text) => void kept.push(text)
  })
  const answer = async (outcome: "take" | "lose" | "fail" = "take") => {
    // Answers the oldest save, and throws if none waits. The zero step then lets the draft's
    // promise callbacks run before the test looks.
    waiting.shift()!(outcome)
    await passTime(0)
  }
  const state = () => draft.getState()
  return { draft, arrived, kept, answer, write, state, head: () => head }
}

it("sends one save at a time, and then the newest text", async () => {
  const { draft, arrived, answer, head, state } = open()
  draft.change("AB")
  await passTime(800)
  draft.change("ABC")
  draft.change("ABCD")
  await passTime(10_000)
  // The quiet time for "ABCD" is long over, but its flush waits for the save under way. "ABC" is
  // never sent, as the next save takes the newest text.
  expect(arrived).toEqual(["AB"])
  await answer()
  await answer()
  expect([arrived, head().content, state().status]).toEqual([["AB", "ABCD"], "ABCD", "saved"])
})

it("sends a text once that the service keeps in another form", async () => {
  const { draft, arrived, answer, state } = open()
  draft.change("AB ")
  await passTime(800)
  await answer()
  await passTime(10_000)
  // The service holds "AB", yet the draft settles on "AB " as it sent it. Settling on the trimmed
  // text would leave a difference and send it forever.
  expect([arrived, state().content, state().status]).toEqual([["AB "], "AB ", "saved"])
  draft.change("AB C")
  await passTime(800)
  await answer()
  expect([arrived.length, state().status]).toEqual([2, "saved"])
})

it("sends nothing when the old text is typed again", async () => {
  const { draft, arrived, state } = open()
  draft.change("AB")
  draft.change("A")
  await passTime(10_000)
  expect([arrived, state().status]).toEqual([[], "idle"])
})

it("tries again after a failure, and knows its own text when the answer was lost", async () => {
  const { draft, arrived, kept, answer, head } = open()
  draft.change("AB")
  await passTime(800)
  // The service is now at version 2 with "AB", while the draft still rests on version 1.
  await answer("lose")
  expect(kept.at(-1)).toEqual({ content: "AB", versionId: "1", sent: ["AB"] })
  draft.change("ABC")
  await passTime(800)
  // Refused over its own "AB", which it finds there.
  await answer()
  // Having found its own "AB", the draft rests on version 2 and has sent "ABC" a second time,
  // which is now taken.
  await answer()
  expect([arrived, head().content, kept.at(-1)]).toEqual([["AB", "ABC", "ABC"], "ABC", null])
})

it.each([
  { whose: "mine", text: "AB" },
  { whose: "theirs", text: "Theirs" }
] as const)("asks before it writes over somebody: $whose stays", async ({ whose, text }) => {
  const { draft, answer, write, head, state, arrived } = open()
  draft.change("AB")
  write("Theirs")
  // Read again meanwhile: what was typed stays.
  draft.takeIn(head())
  await passTime(800)
  await answer()
  expect(state()).toMatchObject({ status: "conflict", content: "AB", other: { content: "Theirs" } })
  await passTime(60_000)
  expect(arrived).toHaveLength(1)
  draft.choose(whose)
  // Only "mine" differs from the service's text and is sent, now over version 2. For "theirs" no
  // save waits, and an answer would throw.
  if (whose === "mine") await answer()
  await passTime(0)
  expect([head().content, state().content, state().other]).toEqual([text, text, null])
})

it("shows what others write where nothing was typed, but no older answer", () => {
  const { draft, write, state, head } = open()
  const old = head()
  draft.takeIn(write("B"))
  expect(state().content).toBe("B")
  draft.takeIn(old)
  expect(state().content).toBe("B")
})

// The service has "A" as version 1. A kept text goes on if it rests on version 1, or if "A" is
// among the texts it sent: then the version moved through its own save. With "C" sent, the "A"
// must be somebody else's.
it.each([
  { when: "nobody has changed it", kept: { versionId: "1", sent: [] }, status: "saving" },
  { when: "the last save arrived", kept: { versionId: "0", sent: ["A"] }, status: "saving" },
  { when: "somebody has changed it", kept: { versionId: "0", sent: ["C"] }, status: "conflict" }
])("brings a text back after a kill when $when", ({ kept, status }) => {
  const { draft, state } = open()
  draft.restore({ content: "AB", ...kept })
  expect(state()).toMatchObject({ content: "AB", status })
})

it("keeps what is typed on and on, not only in the next pause", async () => {
  const { draft, kept } = open()
  for (const text of ["AB", "ABC", "ABCD"]) {
    draft.change(text)
    await passTime(100)
  }
  // With 100 ms between changes the 800 ms pause never comes, so these were kept by the changes
  // themselves.
  expect(kept.map((text) => text?.content)).toEqual(["AB", "ABC", "ABCD"])
})

it("keeps for its writer what was typed during a save when the account changes", async () => {
  const { draft, arrived, kept, answer } = open()
  draft.change("AB")
  await passTime(800)
  draft.change("ABC")
  draft.hold(true)
  await answer()
  // "AB" has been taken, but "ABC" still waits, and under the hold this flush gives up without
  // sending.
  await draft.flush()
  await passTime(60_000)
  expect(arrived).toEqual(["AB"])
  // Kept before the answer came, hence version 1. Since "AB" is listed as sent, a later page can
  // still tell that the service's "AB" is its own.
  expect(kept.at(-1)).toEqual({ content: "ABC", versionId: "1", sent: ["AB"] })
  // The person stays after all.
  draft.hold(false)
  await passTime(800)
  expect(arrived).toEqual(["AB", "ABC"])
})

it("knows when a change went into the text before another one came", () => {
  const { draft, write, state } = open()
  draft.takeIn(write("Theirs"))
  // The editor tells a moment later.
  draft.change("AB", "A")
  // The draft already showed "Theirs" and had nothing unsaved. Only the second argument, "A",
  // tells that the change belongs to the text before, so it must not pass as an edit of "Theirs".
  expect(state()).toMatchObject({ status: "conflict", content: "AB", other: { content: "Theirs" } })
})
