/*
 * Tests the draft without a form or a network: time is faked, and each save stays open until the
 * test answers it. `open` joins a draft to a small service that records updates and what is kept
 * for a restart. A test changes the draft, lets time pass so that a save goes out, and then calls
 * `take` or `lose` to settle the oldest one. The last cases check on their own which kept changes
 * are brought back.
 */
import { TRPCClientError } from "@trpc/client"
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest"
import type { Agent, AgentUpdate } from "#shared/service/agent.ts"
import { AgentDraft } from "./AgentDraft.ts"
import { chooseChangesToRestore, type UnsavedChanges } from "./unsavedAgents.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const refusal = { code: "FORBIDDEN", httpStatus: 403 }
const text = (content: string) => [{ type: "text" as const, text: content }]

const anAgent = (fields: Partial<Agent> = {}): Agent => ({
  id: "letters",
  name: "A",
  description: null,
  richSystemPrompt: text("Be brief"),
  tone: { type: "default" },
  features: [],
  integrations: [],
  libraries: [],
  updatedAt: new Date(1000),
  role: "owner",
  orgSharing: null,
  ...fields
})

/**
 * The async variant also lets promise callbacks run between timers, so a time of 0 is enough to
 * let the draft handle an answer.
 */
const passTime = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** A service that answers when the test says so, and a form that saves to it. */
function open({ hasLibraries = true } = {}) {
  // What the service holds, which can differ from what the draft believes after a lost save.
  let stored = anAgent()
  const updates: AgentUpdate[] = []
  // Each entry is what should survive a restart; null means that nothing is unsaved.
  const kept: (UnsavedChanges | null)[] = []
  const waiting: PromiseWithResolvers<Agent>[] = []
  const draft = new AgentDraft(stored, {
    save: (update) => {
      updates.push(update)
      const answer = Promise.withResolvers<Agent>()
      waiting.push(answer)
      return answer.promise
    },
    isDocumentLibraryEnabled: () => hasLibraries,
    onSaved() {},
    keep: (changes) => void kept.push(changes)
  })
  const store = (fields: Partial<Agent>): Agent => {
    // Finds the update of the oldest open save: with two sent and one waiting, 2 - 1 gives index
    // 1. It must run before `waiting` is shifted, or the index would be one too high.
    const { id: _, ...changes } = updates[updates.length - waiting.length]!
    // One millisecond later for each save, so the order of versions can be told from the date.
    const updatedAt = new Date(stored.updatedAt.getTime() + 1)
    stored = { ...stored, ...(changes as Partial<Agent>), ...fields, updatedAt }
    return stored
  }
  /** The service takes the oldest save that waits. */
  const take = async (fields: Partial<Agent> = {}): Promise<void> => {
    const agent = store(fields)
    waiting.shift()!.resolve(agent)
    await passTime(0)
  }
  /** It fails, and the service may have taken it all the same. */
  const lose = async (error: unknown, isTaken = false): Promise<void> => {
    // With `isTaken` the service stores the change although the draft only sees an error, as when
    // the answer is lost on its way back.
    if (isTaken) store({})
    waiting.shift()!.reject(error)
    await passTime(0)
  }
  const status = () => draft.getState().status
  return { draft, updates, kept, status, take, lose, stored: () => stored }
}

const noConnection = new TypeError("Failed to fetch")

describe("saves", () => {
  // The name goes from A to B and back while B is under way. Comparing with the last confirmed
  // value, still A, would find nothing to send and leave B stored.
  it("takes a change back that was being saved meanwhile", async () => {
    const { draft, updates, take, stored } = open()
    draft.change({ name: "B" })
    await passTime(600)
    draft.change({ name: "A" })
    await passTime(600)
    // One save at a time.
    expect(updates).toEqual([{ id: "letters", name: "B" }])
    await take()
    // This would fail if the first answer hadn't set off the next save at once, as no further time
    // has passed for it.
    await take()
    expect(updates.slice(1)).toEqual([{ id: "letters", name: "A" }])
    expect(stored().name).toBe("A")
  })

  it("sends a value again that a lost save may have changed", async () => {
    const { draft, updates, lose, take, stored } = open()
    draft.change({ name: "B" })
    await passTime(600)
    await lose(noConnection, true)
    // A is also the last value the service confirmed, yet it must be sent, because the service
    // really holds B by now.
    draft.change({ name: "A" })
    await passTime(600)
    await take()
    expect(updates.at(-1)).toEqual({ id: "letters", name: "A" })
    expect(stored().name).toBe("A")
  })

  it("reads the instructions when it saves, the last letter included", async () => {
    const { draft, updates, take } = open()
    let typed = "Be kind"
    const read = vi.fn(() => text(typed))
    draft.changeInstructions(read)
    draft.changeInstructions(read)
    // Changed after the last call to `changeInstructions`, so only a read at the time of saving
    // can see the exclamation mark.
    typed = "Be kind!"
    const isSaved = draft.flush()
    await take()
    expect(await isSaved).toBe(true)
    // Two changes cost one read, which matters because writing out a long text is slow.
    expect(read).toHaveBeenCalledTimes(1)
    expect(updates).toEqual([{ id: "letters", richSystemPrompt: text("Be kind!") }])
  })

  it("doesn't wait for ever for somebody who types without a pause", async () => {
    const { draft, updates } = open()
    // Twelve changes 500 ms apart make 6 seconds without a pause long enough for the usual save.
    // One must go out all the same, and stays the only one because it is never answered.
    for (let count = 0; count < 12; count++) {
      draft.change({ name: `B${count}` })
      await passTime(500)
    }
    expect(updates).toHaveLength(1)
  })

  it.each([
    { when: "all is as it was", change: { name: "A" }, hasLibraries: true },
    { when: "libraries are off", change: { libraries: ["tides"] }, hasLibraries: false }
  ])("sends nothing when $when", async ({ change, hasLibraries }) => {
    const { draft, updates, status } = open({ hasLibraries })
    draft.change(change)
    // Far longer than any wait before a save in these tests, so a save that was merely late would
    // show.
    await passTime(10_000)
    expect(updates).toEqual([])
    expect(status()).toBe("idle")
  })
})

describe("says how it went", () => {
  it("says that it is saved only once the service has everything", async () => {
    const { draft, take, status } = open()
    draft.change({ name: "B" })
    await passTime(60_000)
    expect(status()).toBe("saving")
    await take()
    // The next change comes 700 ms after the answer, so "saving" has to hold across two saves in a
    // row.
    await passTime(700)
    draft.change({ name: "C" })
    await passTime(60_000)
    expect(status()).toBe("saving")
    await take()
    await passTime(800)
    expect(status()).toBe("saved")
  })

  it("tries again by itself, but not what was refused", async () => {
    const { draft, updates, kept, lose, take, status } = open()
    draft.change({ name: "B" })
    await passTime(600)
    await lose(noConnection)
    expect(status()).toBe("error")
    expect(kept.at(-1)).toEqual({ from: { name: "A" }, to: { name: "B" } })
    // The retry must be waiting by now, or `take` would have no save to answer.
    await passTime(2000)
    await take()
    await passTime(800)
    expect([status(), kept.at(-1)]).toEqual(["saved", null])

    draft.change({ name: "C" })
    await passTime(600)
    await lose(TRPCClientError.from({ error: { message: "No", code: -32_003, data: refusal } }))
    await passTime(600_000)
    // A first try, its retry and the refused change make three. Ten minutes bring no fourth.
    expect(updates).toHaveLength(3)
    // The refused value stays in the form, so the user's text isn't lost.
    expect([status(), draft.getState().values.name]).toEqual(["error", "C"])
  })
})

describe("what others change", () => {
  it("shows where the user has changed nothing", () => {
    const { draft } = open()
    draft.change({ name: "B" })
    // Newer than the agent the draft began with, 2000 against 1000, so it is taken in field by
    // field: the edited name stays, the rest follows.
    draft.takeIn(
      anAgent({
        name: "Theirs",
        description: "Theirs",
        richSystemPrompt: text("Theirs"),
        updatedAt: new Date(2000)
      })
    )
    const { values, instructionsTaken } = draft.getState()
    expect([values.name, values.description, instructionsTaken]).toEqual(["B", "Theirs", 1])
  })

  it("ignores answers from before the last save, and during one", async () => {
    const { draft, take } = open()
    draft.change({ name: "B" })
    await passTime(600)
    draft.change({ name: "A" })
    // The date is far ahead, but a save is under way, and taking this in would put B over the A
    // just typed.
    draft.takeIn(anAgent({ name: "B", updatedAt: new Date(5000) }))
    expect(draft.getState().values.name).toBe("A")
    await take()
    await take()
    // Two saves have moved the stored date from 1000 to 1002, so 1001 is already out of date.
    draft.takeIn(anAgent({ name: "Old", updatedAt: new Date(1001) }))
    expect(draft.getState().values.name).toBe("A")
  })
})

it.each([
  { when: "the save never arrived", name: "A", restored: { name: "B" } },
  { when: "it did", name: "B", restored: {} },
  { when: "somebody has gone on since", name: "C", restored: {} }
])("brings back after a restart what is missing when $when", ({ name, restored }) => {
  // A change returns only if the agent still has the `from` value. A gives B back; B is already
  // there, and C is somebody's later work that must not be overwritten.
  const changes = { from: { name: "A" }, to: { name: "B" } }
  expect(chooseChangesToRestore(anAgent({ name }), changes)).toEqual(restored)
})
