/*
 * Drives a running runtime process through rewind, compaction and fork, and checks the history
 * that each leaves behind. Each test starts its own home and session, and waits for a particular
 * event before it acts, because a turn goes on after the request that began it was answered. What
 * the user asked, read back from the history, shows which messages survived.
 */
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import {
  aMessage,
  readState,
  startSession,
  textOf,
  turnEnd,
  work,
  type RuntimeProcess
} from "../fixtures/RuntimeProcess.ts"

/**
 * Yields the texts of the user's messages in order, leaving out answers and checkpoints.
 */
const askedIn = async (runtime: RuntimeProcess, sessionId: string) => {
  const { history = [] } = await readState(runtime, sessionId)
  return history.filter((entry) => entry.type === "message" && entry.role === "user").map(textOf)
}

it("takes a message back with all that followed, and sends another in its place", async () => {
  const { folder, start } = aHome()
  // The script sleeps for 100 seconds, so the background process is still alive when the rewind is
  // asked for.
  writeFileSync(join(folder, "package.json"), JSON.stringify({ scripts: { dev: "sleep 100" } }))
  const runtime = await start()
  const sessionId = await startSession(runtime, folder)
  await work(runtime, sessionId, "One")
  await runtime.ask("turn/start", { sessionId, ...aMessage("Start the dev server", "second") })
  // The turn's answer alone doesn't show that the server runs; only this update does, and it also
  // carries the turn id needed for the interrupt.
  const { changes } = await runtime.hear("session/state/updated", (params) =>
    Boolean(params.changes?.backgroundProcesses?.length)
  )
  const expectedTurnId = changes?.session?.status.activeTurnId ?? ""
  await runtime.ask("turn/interrupt", { sessionId, expectedTurnId })

  const params = { sessionId, entryId: "second", ...aMessage("Two", "other") }
  // The interrupt ended the turn but not the process it had started, so a rewind without leave to
  // stop it is refused, naming the command.
  expect(
    await runtime.refusalOf("session/rewind", { ...params, stopBackgroundProcesses: false })
  ).toMatchObject({
    code: "conflict",
    data: { reason: "background_processes_running", commands: ["npm run dev"] }
  })
  const answer = await runtime.ask("session/rewind", { ...params, stopBackgroundProcesses: true })
  // The answer's state ends with the checkpoint: it shows the conversation after the cut and
  // before the message "Two". Only the turn of "One" is left in it.
  expect(answer.state.history?.at(-1)).toEqual(answer.checkpoint)
  expect(answer.state.turns).toHaveLength(1)
  await turnEnd(runtime, answer.turn.id)
  expect(await askedIn(runtime, sessionId)).toEqual(["One", "Two"])
  // Its answer was lost: the work stays done once.
  const again = await runtime.ask("session/rewind", { ...params, stopBackgroundProcesses: true })
  expect(again.turn).toEqual(answer.turn)
})

it("goes on under a new id after a compaction, and answers to the old one", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const first = await startSession(runtime, folder)
  await work(runtime, first, "One")
  const earlier = await readState(runtime, first)
  const { state } = await runtime.ask("session/compact", { sessionId: first })
  expect(state).toMatchObject({
    session: { formerIds: [first] },
    history: [{ type: "checkpoint", kind: "compaction" }],
    turns: []
  })
  expect(state.session.id).not.toBe(first)
  // Event ids go on rising across the change of id, so a client can still order the new state
  // after the old one.
  expect(state.eventId).toBeGreaterThan(earlier.eventId)
  await runtime.hear("session/state/replaced", ({ sessionId }) => sessionId === first)
  expect(await runtime.ask("session/hasEarlierConversation", { sessionId: first })).toEqual({
    exists: true
  })

  // The request uses the old id on purpose, while the update awaited next must carry the new one.
  const { turn } = await runtime.ask("turn/start", { sessionId: first, ...aMessage("Two") })
  await runtime.hear("session/state/updated", (params) => params.sessionId === state.session.id)
  await turnEnd(runtime, turn.id)
  // "One" now exists only inside the summary, which is no message, so it is missing here.
  expect(await askedIn(runtime, first)).toEqual(["Two"])
})

it("copies a session up to an entry, while the first one goes on", async () => {
  const { folder, start } = aHome()
  const runtime = await start()
  const sessionId = await startSession(runtime, folder, { title: "Both" })
  await work(runtime, sessionId, "One")
  // Taken while "One" is the only turn, so this entry marks a cut before the second question.
  const entryId = (await readState(runtime, sessionId)).history?.at(-1)?.id ?? ""
  const { turn } = await runtime.ask("turn/start", { sessionId, ...aMessage("Which database?") })
  // The question leaves a callback open, which holds the second turn under way while the forks are
  // made.
  await runtime.hear("session/state/updated", ({ changes }) =>
    Boolean(changes?.activeCallbacks?.length)
  )
  const short = await runtime.ask("session/fork", { sessionId, idempotencyKey: "short", entryId })
  const whole = await runtime.ask("session/fork", { sessionId, idempotencyKey: "whole" })
  expect(await askedIn(runtime, short.sessionId)).toEqual(["One"])
  expect(await askedIn(runtime, whole.sessionId)).toEqual(["One", "Which database?"])

  const copy = await readState(runtime, whole.sessionId)
  expect(copy).toMatchObject({
    session: { title: "Both", status: { type: "idle" }, parentSessionId: sessionId },
    activeCallbacks: []
  })
  // The copy can't carry on the open turn, so there it is interrupted; the same turn stays active
  // in the original, as the last line checks.
  expect(copy.turns?.map(({ status }) => status)).toEqual(["completed", "interrupted"])
  expect((await readState(runtime, sessionId)).session.status.activeTurnId).toBe(turn.id)
})
