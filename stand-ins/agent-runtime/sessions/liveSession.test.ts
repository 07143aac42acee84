/*
 * Drives a runtime through its requests and checks the session state that comes out of turns,
 * failures, steering, queueing, interruption and subagents. The words of a message matter, since a
 * turn chooses its script by the text of its prompt. Tests that need a turn in mid-work let it ask
 * a question first, and then wait for updates rather than for time to pass.
 */
import { randomUUID } from "node:crypto"
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { followSession } from "../fixtures/followSession.ts"
import {
  aMessage,
  readState,
  startSession,
  textOf,
  turnEnd,
  work,
  type RuntimeProcess
} from "../fixtures/RuntimeProcess.ts"

it("tells each change of a session once and in order", async () => {
  const { folder, start } = aHome()
  writeFileSync(join(folder, "notes.md"), "One\nTwo\n")
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  // The starting point for followSession: the updates of both turns, applied to it, must lead to
  // the state read at the end.
  const before = await readState(runtime, sessionId)
  await work(runtime, sessionId, "What is here?")
  await work(runtime, sessionId, "Print a lot")
  const after = await readState(runtime, sessionId)

  expect(followSession(runtime, before)).toEqual(after)
  const times = after.history?.map(({ createdAt }) => createdAt) ?? []
  // toSorted gives a copy, so this compares the order as it came with the ascending one. Equal
  // times pass.
  expect(times).toEqual(times.toSorted((one, other) => one - other))
})

it("shows that a session has failed until it works again", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  // Both calls use the same session, so the second shows that a good turn clears the failure.
  const statusAfter = async (words: string) => {
    await work(runtime, sessionId, words)
    return (await readState(runtime, sessionId)).session.status.type
  }
  expect(await statusAfter("Run into trouble with the limit")).toBe("failed")
  expect(await statusAfter("What is here?")).toBe("idle")
})

it("gives a running turn the messages that steer it, and the others their turn", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const { turn } = await runtime.ask("turn/start", {
    sessionId,
    ...aMessage("Which database?", "first")
  })
  // The turn now stands still at its question, so the steering and queueing below surely meet a
  // running turn.
  const ask = await waitForAsk(runtime)
  // A running turn refuses a second start; a message has to steer it or join the queue.
  expect(await runtime.refusalOf("turn/start", { sessionId, ...aMessage("Now!") })).toMatchObject({
    code: "conflict"
  })

  const expectedTurnId = turn.id
  await runtime.ask("turn/steer", { sessionId, expectedTurnId, ...aMessage("Be quick", "steer") })
  // A fresh key for each call makes it a request of its own.
  const add = async (text: string) => {
    const params = { sessionId, idempotencyKey: randomUUID(), entries: entries(text) }
    return (await runtime.ask("session/turn/enqueue", params)).queueItemId
  }
  // Awaited one by one, so that the order in the queue is certain.
  const [second, third, fourth] = [await add("second"), await add("third"), await add("fourth")]
  await runtime.ask("session/turn/queue/remove", { sessionId, queueItemId: third })
  // From here until the save, the item can neither be removed nor begin.
  await runtime.ask("session/turn/queue/edit/start", {
    sessionId,
    queueItemId: fourth,
    editId: "mine"
  })
  expect(
    await runtime.refusalOf("session/turn/queue/remove", { sessionId, queueItemId: fourth })
  ).toMatchObject({ code: "conflict" })

  // The first turn can end only with this answer, and the queue moves on after it.
  await answer(runtime, sessionId, ask)
  // Held back by its edit, the last one begins only when that is saved.
  const { turns = [] } = await runtime.hear("session/state/updated", ({ turns: some = [] }) =>
    some.some(({ queueItemId, status }) => queueItemId === second && status === "completed")
  )
  // The update carries just the turn that changed, although the session has had two by now.
  expect(turns).toHaveLength(1)
  expect((await readState(runtime, sessionId)).turnQueue?.items).toHaveLength(1)
  // The save names the same editId as the start of the edit, and its entries replace the text
  // "fourth".
  await runtime.ask("session/turn/queue/edit/save", {
    sessionId,
    queueItemId: fourth,
    editId: "mine",
    idempotencyKey: randomUUID(),
    entries: entries("changed")
  })
  await runtime.hear("session/state/updated", ({ turns: some = [] }) =>
    some.some(({ queueItemId, status }) => queueItemId === fourth && status === "completed")
  )

  const { history = [], turns: all = [] } = await readState(runtime, sessionId)
  const asked = history.filter((entry) => entry.type === "message" && entry.role === "user")
  // "Be quick" went into the first turn and so stands before "second". The removed "third" never
  // shows up, and the edited item appears with its new text only.
  expect(asked.map(textOf)).toEqual(["Which database?", "Be quick", "second", "changed"])
  // When a turn reads its steering messages, its inputEntryId moves on to the last of them, so the
  // first turn no longer points to the message that began it.
  expect(all.map(({ inputEntryId }) => inputEntryId)).toContain("steer")
  expect(all.every(({ status }) => status === "completed")).toBe(true)
})

it("stops a turn with all that it does, and keeps what waits", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const { turn } = await runtime.ask("turn/start", { sessionId, ...aMessage("Which database?") })
  const ask = await waitForAsk(runtime)
  const annotations = {}
  await runtime.ask("session/turn/enqueue", {
    sessionId,
    idempotencyKey: "later",
    entries: [{ role: "user", content: [{ type: "text", text: "Later" }], annotations }]
  })
  // The state is read right after this, so the answer may come only once the turn has ended.
  await runtime.ask("turn/interrupt", { sessionId, expectedTurnId: turn.id })

  const {
    session,
    turns,
    turnQueue,
    activeCallbacks,
    history = []
  } = await readState(runtime, sessionId)
  // toMatchObject ignores fields that aren't named, but arrays must agree in length: one turn, one
  // waiting item and no open question. The queue is paused because a turn that doesn't complete
  // pauses one that still holds items.
  expect({ session, turns, turnQueue, activeCallbacks }).toMatchObject({
    session: { status: { type: "idle" } },
    turns: [{ status: "interrupted" }],
    turnQueue: { paused: true, items: [{}] },
    activeCallbacks: []
  })
  // Entries cut off in the middle must be closed too, so none may be left in another state.
  expect(history.filter(({ generationStatus }) => generationStatus !== "completed")).toEqual([])
  const result = { callbackId: ask, output: anAnswer }
  // The question closed with its turn, so a late answer is refused.
  expect(await runtime.refusalOf("callback/result", { sessionId, result })).toMatchObject({
    code: "callback_closed"
  })
  expect(
    await runtime.refusalOf("turn/interrupt", { sessionId, expectedTurnId: turn.id })
  ).toMatchObject({ code: "stale_turn" })

  // The waiting item begins only when the queue is resumed; an empty queue shows that it was
  // taken.
  await runtime.ask("session/turn/queue/resume", { sessionId })
  await runtime.hear(
    "session/state/updated",
    ({ changes }) => changes?.turnQueue?.items.length === 0
  )
})

const entries = (text: string) => [
  {
    role: "user" as const,
    entryId: text,
    content: [{ type: "text" as const, text }],
    annotations: {}
  }
]

/**
 * Even a cancelled answer lets the script go on, which is all that these tests need.
 */
const anAnswer = {
  type: "user_input" as const,
  result: { answers: [], cancelled: true }
}

const waitForAsk = async (runtime: RuntimeProcess): Promise<string> => {
  // An update that doesn't touch the callbacks has no such list and counts as zero, as does one
  // that empties it.
  const { changes } = await runtime.hear(
    "session/state/updated",
    (params) => (params.changes?.activeCallbacks?.length ?? 0) > 0
  )
  return changes?.activeCallbacks?.[0]?.callbackId ?? ""
}

const answer = (runtime: RuntimeProcess, sessionId: string, callbackId: string) =>
  runtime.ask("callback/result", { sessionId, result: { callbackId, output: anAnswer } })

it("shows the questions of subagents with their parent, and takes their results into its history", async () => {
  const { folder, start } = aHome()
  writeFileSync(join(folder, "notes.md"), "One\n")
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const review = { sessionId, ...aMessage("Review this with three helpers") }
  const { turn } = await runtime.ask("turn/start", review)
  // Updates of the subagents don't count here: the question has to appear in the state of the
  // parent.
  const { changes } = await runtime.hear(
    "session/state/updated",
    (params) => params.sessionId === sessionId && (params.changes?.activeCallbacks?.length ?? 0) > 0
  )
  const [ask] = changes?.activeCallbacks ?? []
  expect(changes?.childSessions?.map(({ id }) => id)).toContain(ask?.sessionId)
  // The answer goes to the subagent that asked, not to the parent that shows the question.
  await answer(runtime, ask?.sessionId ?? "", ask?.callbackId ?? "")
  await turnEnd(runtime, turn.id)

  const state = await readState(runtime, sessionId)
  const results = state.history?.flatMap((entry) =>
    entry.type === "agent_result" ? entry.outcome : []
  )
  // Sorted, because the helpers may end in any order.
  expect(results?.toSorted()).toEqual(["completed", "completed", "failed"])
  expect(state.childSessions.map(({ status }) => status.type).toSorted()).toEqual([
    "failed",
    "idle",
    "idle"
  ])
  // Quiescent means that neither the parent nor a subagent is at work and no background process
  // runs.
  expect(state).toMatchObject({ activeCallbacks: [], isQuiescent: true })
  // They are no sessions of their own in a list.
  expect((await runtime.ask("session/list", { limit: 10 })).items).toHaveLength(1)
})
