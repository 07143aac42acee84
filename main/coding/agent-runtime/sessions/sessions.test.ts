/*
 * Runs whole sessions on a host from `aHost`, each test with its own folder, and checks what is
 * left in the messages, the queue and the folder. Most steps follow one pattern: send under an id,
 * wait until the session is at rest, then compare the texts that start with "> ", which are the
 * person's. Messages are often sent twice under one id, and runtimes closed or killed in between,
 * to show that nothing is asked twice or lost.
 */
import { randomUUID } from "node:crypto"
import { expect, it } from "vitest"
import { aHost, isAtRest, messagesOf, said, textsOf, waitUntil } from "../fixtures/aHost.ts"

/**
 * The test in it fails at first: `one` is 2 and the assertion wants 1.
 */
const broken = {
  "package.json": '{ "type": "module", "scripts": { "test": "node --test" } }',
  "one.mjs": "export const one = 2\n",
  "one.test.mjs": `import assert from "node:assert"
import test from "node:test"
import { one } from "./one.mjs"
test("one", () => assert.equal(one, 1))
`
}

it("fixes a failing test once the edit is allowed, and says exactly what has changed", async () => {
  const { sessions, folder, git } = aHost(broken)
  const session = await sessions.start(folder, "p1", undefined, { approvalPolicy: "ask" })
  const sent = session.sendMessage(said("Fix the failing test"), "m1")
  // The same id goes out twice at once. Only one question may come of it, so the second message
  // below is already the answer.
  await Promise.all([sent, session.sendMessage(said("Fix the failing test"), "m1")])
  // A callback can still be listed after its answer has gone out; without this set it would be
  // answered again.
  const answered = new Set<string>()
  const nextAsk = () =>
    session.state.activeCallbacks.find(({ callbackId }) => !answered.has(callbackId))
  while (!isAtRest(session)) {
    // Either may come first: a turn can also end without a further question, and then the loop has
    // nothing to answer.
    await waitUntil(() => isAtRest(session) || nextAsk() !== undefined)
    const ask = nextAsk()
    if (!ask) continue
    answered.add(ask.callbackId)
    const answer = { callbackId: ask.callbackId, result: { confirmed: true } }
    await session.answerCallback(answer, "attached")
  }
  expect(answered.size).toBeGreaterThan(0)
  expect(git("diff", "--unified=0")).toContain("-export const one = 2\n+export const one = 1\n")
  const [question, answer] = messagesOf(session)
  expect(question).toMatchObject({ id: "m1", idempotencyKey: "m1", role: "user" })
  const edits = answer!.contentChunks.flatMap((chunk) =>
    chunk.type === "tool_call" && chunk.name === "edit_file" ? chunk.publicArguments : []
  )
  // The lengths of the arrays have to agree too, so a second `edit_file` call would fail here.
  expect(edits).toMatchObject([
    {
      toolUIState: {
        operations: [
          {
            type: "replace_preview",
            blocks: [{ oldLines: ["export const one = 2"], newLines: ["export const one = 1"] }]
          }
        ]
      }
    }
  ])
})

it("steers, queues, edits what waits, and stops", async () => {
  const { sessions, folder } = aHost()
  const session = await sessions.start(folder, "p1", undefined)
  await session.sendMessage(said("Which database?"), "m1")
  // The open callback holds the turn, so the next steps meet one that is still active.
  await waitUntil(() => session.state.activeCallbacks.length > 0)
  const turnId = session.state.session.status.activeTurnId!
  // A plain send is refused during a turn. "Now!" is therefore missing from the texts at the end.
  await expect(session.sendMessage(said("Now!"), "m2")).rejects.toThrow("queue the message instead")
  await session.steerMessage(said("Be quick"), "m3", turnId)

  const ids = { clientMessageId: "m4", idempotencyKey: "m4" }
  const messageContext = { app: "The second row is chosen" }
  const queued = { ...said("Look around"), messageContext }
  const { queueItemId } = await session.enqueueMessage(queued, ids)
  const editId = randomUUID()
  await session.startQueuedMessageEdit(queueItemId, editId)
  // `editId` ties the saving to the edit begun above. The message goes on as "m5" in place of
  // "m4".
  const edited = { queueItemId, editId, clientMessageId: "m5", idempotencyKey: "m5" }
  await session.saveQueuedMessageEdit(said("What is here?"), edited)
  await session.interrupt()
  expect(session.hasActiveTurn()).toBe(false)
  // It waits already, whatever the page has heard of that.
  await session.sendMessage(said("What is here?"), "m5")
  // "m5" is in the queue, so sending it again starts no turn, and the interrupted queue stays put
  // until it is resumed.
  expect(session.hasActiveTurn()).toBe(false)
  await session.resumeQueue()
  // Rest alone could be seen before the queue has moved. More than four texts means the three
  // questions and at least two others.
  await waitUntil(() => isAtRest(session) && textsOf(messagesOf(session)).length > 4)
  expect(textsOf(messagesOf(session)).filter((text) => text.startsWith("> "))).toEqual([
    "> Which database?",
    "> Be quick",
    "> What is here?"
  ])
  // The edit was saved without a context, so this one comes from the message as first queued.
  expect(messagesOf(session).find(({ id }) => id === "m5")).toMatchObject({ messageContext })
})

it("goes on under a new id after a compaction, and takes a message back", async () => {
  const { sessions, folder, catalogue } = aHost()
  const session = await sessions.start(folder, "p1", undefined)
  const { codeSessionId } = session
  // The text serves as the id too, which lets `rewind` below name its message as "Second".
  const ask = async (text: string) => {
    await session.sendMessage(said(text), text)
    await waitUntil(() => isAtRest(session))
  }
  await ask("What is here?")
  const before = session.state.session.id
  const [first] = messagesOf(session)
  await session.compact(" ")
  expect(session.state.session.id).not.toBe(before)
  const [left] = session.historyCuts
  // The cut covers the first message and ends before the earliest one that is still shown.
  expect(left!.throughTurn).toBeGreaterThanOrEqual(first!.turn)
  expect(left!.throughTurn).toBeLessThan(messagesOf(session)[0]!.turn)
  expect(session.session).toMatchObject({
    id: codeSessionId,
    externalSessionId: session.state.session.id
  })

  await ask("First")
  await ask("Second")
  const turns = messagesOf(session).map(({ turn }) => turn)
  const options = { clientMessageId: "third", stopBackgroundProcesses: false }
  await session.rewind("Second", said("Third"), options)
  await waitUntil(() => isAtRest(session))
  const asked = textsOf(messagesOf(session)).filter((text) => text.startsWith("> "))
  expect(asked).toEqual(["> First", "> Third"])
  const cut = session.historyCuts.at(-1)
  // The cut reaches the highest turn there was before the rewind, so "Third" has to come under a
  // higher number.
  expect(cut!.throughTurn).toBe(Math.max(...turns))
  expect(
    messagesOf(session).every(({ turn }) => turn < cut!.fromTurn || turn > cut!.throughTurn)
  ).toBe(true)

  await sessions.closeAttached(codeSessionId)
  // The answer was lost on its way, and the person has tried again.
  const reopened = await sessions.require(codeSessionId, "sendMessage")
  // With the same `clientMessageId` the repeated rewind must add nothing: the texts are compared
  // at once, without waiting for a turn.
  await reopened.rewind("Second", said("Third"), options)
  expect(textsOf(messagesOf(reopened))).toEqual(textsOf(messagesOf(session)))
  const [same] = reopened.historyCuts
  expect(same!.fromTurn).toBe(cut!.fromTurn)
  // Reopening may number the turns differently, so the end of the cut may lie further on, but
  // never at or past the last message.
  expect(same!.throughTurn).toBeGreaterThanOrEqual(cut!.throughTurn)
  expect(same!.throughTurn).toBeLessThan(messagesOf(reopened).at(-1)!.turn)

  await sessions.closeAttached(codeSessionId)
  // Read from the catalogue after the session was closed, so this shows what was stored.
  const stored = await catalogue.readLocalSession(codeSessionId)
  expect(textsOf(messagesOf(stored)).filter((text) => text.startsWith("> "))).toEqual(asked)
})

it("opens a session once for all who need it, and again after its runtime has died", async () => {
  const { sessions, folder } = aHost()
  const idempotencyKey = randomUUID()
  const start = () => sessions.start(folder, "p1", undefined, { idempotencyKey })
  const [first, second] = await Promise.all([start(), start()])
  // Both calls carry one `idempotencyKey` and must give the very same object, not merely equal
  // ones.
  expect(second).toBe(first)
  const id = first.codeSessionId
  await first.sendMessage(said("What is here?"), "m1")
  await waitUntil(() => isAtRest(first))
  await sessions.closeAttached(id)
  expect(sessions.get(id)).toBeUndefined()
  const opened = await Promise.all([1, 2, 3].map(() => sessions.require(id, "view")))
  expect(new Set(opened).size).toBe(1)

  process.kill(opened[0]!.connection.processId()!, "SIGKILL")
  // The death is noticed only after a while. Before that, `require` could still meet the dead
  // session.
  await waitUntil(() => sessions.get(id) === undefined)
  const again = await sessions.require(id, "sendMessage")
  await again.sendMessage(said("And now?"), "m2")
  await waitUntil(() => isAtRest(again))
  const asked = textsOf(messagesOf(again)).filter((text) => text.startsWith("> "))
  expect(asked).toEqual(["> What is here?", "> And now?"])
})

it("finishes what the runtime's death has cut off, and asks nothing twice", async () => {
  const { sessions, folder, catalogue } = aHost()
  let session = await sessions.start(folder, "p1", undefined, { approvalPolicy: "full" })
  const { codeSessionId: id } = session
  const asked = ["Print a lot", "Rename `One` to `Two` everywhere", "What is here?"]
  for (const text of asked) {
    const lost = session
    await lost.sendMessage(said(text), text)
    // The kill comes as soon as the message is accepted, with no wait for the reply.
    process.kill(lost.connection.processId()!, "SIGKILL")
    // Holds whether the lost session is merely gone or another has taken its place.
    await waitUntil(() => sessions.get(id) !== lost)
    const { items } = await catalogue.storedSessions({ owesReply: true, limit: 5 })
    // None is fine as well. The limit of 5 leaves room for a surplus to show.
    expect(items.length).toBeLessThanOrEqual(1)
    session = await sessions.require(id, "owedReply")
    // The same id again: the list of questions below has each text once, though each was sent
    // twice.
    await session.sendMessage(said(text), text)
    await waitUntil(() => isAtRest(session))
  }
  const questions = textsOf(messagesOf(session)).filter((text) => text.startsWith("> "))
  expect(questions).toEqual(asked.map((text) => `> ${text}`))
  expect(messagesOf(session).at(-1)).toMatchObject({ role: "assistant", status: "complete" })
})
