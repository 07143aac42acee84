/*
 * Starts a runtime on a home, stops it in the middle of something, starts another on the same home
 * and compares what the new one reports with what the old one had answered. Requests go through
 * `ask`, while `hear` and `turnEnd` hold a test back until the runtime has got far enough for the
 * next step. The long history is the exception: it needs no restart, and follows cursors through
 * an import instead. The tests about permission share one approving answer and one way to wait for
 * a question.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs"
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
 * Trusts the folder and takes up the session in whichever process is passed. The trigger is "view"
 * by default; tests that stop while a question is open pass "owedReply".
 */
const resume = (runtime: RuntimeProcess, sessionId: string, folder: string, trigger = "view") =>
  runtime.ask("session/resume", {
    sessionId,
    agentConfig: { cwd: folder, workspaceRoots: [folder], trustWorkspace: true },
    historyLimit: 50,
    trigger
  })

// Each of the starts takes a moment, and a busy machine several.
const patience = { timeout: 180_000 }

it("finds every session whole after a kill, and goes on with what it owes", patience, async () => {
  const { folder, start } = aHome()
  writeFileSync(join(folder, "notes.md"), "One\n")
  let runtime = await start()
  const sessionId = await startSession(runtime, folder)
  await work(runtime, sessionId, "What is here?")
  const asked = ["What is here?"]
  // The highest event number seen by the end of the previous round; the state after each kill has
  // to be beyond it.
  let eventId = 0

  // Each delay lets the turn get a little further before the kill, from hardly begun to 300 ms of
  // work.
  for (const delay of [0, 5, 60, 300]) {
    // Of the four delays only 5 is no multiple of 20, so that round asks about the database and
    // the other three print.
    const text = delay % 20 === 0 ? `Print a lot, ${delay}` : `Which database? ${delay}`
    asked.push(text)
    const { turn } = await runtime.ask("turn/start", { sessionId, ...aMessage(text) })
    await new Promise((settle) => setTimeout(settle, delay))
    await runtime.kill()

    runtime = await start()
    const { items } = await runtime.ask("session/list", { owesReply: true, limit: 10 })
    // The new process has to know from the store alone that the turn was cut off, since nothing
    // has resumed the session yet.
    expect(items.map(({ id }) => id)).toEqual([sessionId])
    const left = await readState(runtime, sessionId)
    expect(left.history?.filter(({ type }) => type === "message")).not.toEqual([])
    expect(left.eventId).toBeGreaterThan(eventId)

    const { state } = await resume(runtime, sessionId, folder)
    expect(state.eventId).toBeGreaterThanOrEqual(left.eventId)
    // Resuming takes up the same turn under its old id instead of starting another.
    expect(state.session.status).toMatchObject({ type: "running", activeTurnId: turn.id })
    // Waits for entries from the resumed turn, so that the interrupt meets one that is really at
    // work.
    await runtime.hear("session/state/updated", ({ entries = [] }) => entries.length > 0)
    await runtime.ask("turn/interrupt", { sessionId, expectedTurnId: turn.id })
    eventId = (await readState(runtime, sessionId)).eventId
  }

  const { history = [], session } = await readState(runtime, sessionId)
  const messages = history.filter((entry) => entry.type === "message" && entry.role === "user")
  // Five prompts in all, each once and in order: a turn that runs again must not write its prompt
  // a second time.
  expect(messages.map(textOf)).toEqual(asked)
  expect(new Set(history.map(({ id }) => id)).size).toBe(history.length)
  const times = history.map(({ createdAt }) => createdAt)
  // Sorting keeps equal times as they are, so entries of the same millisecond pass; only a step
  // back in time fails.
  expect(times).toEqual(times.toSorted((one, other) => one - other))
  expect(session.status).toEqual({ type: "idle" })
  expect((await runtime.ask("session/list", { owesReply: true, limit: 10 })).items).toEqual([])
})

it("does the work of a request once, over a restart too", async () => {
  const { folder, start } = aHome()
  const first = await start()
  const config = { agentConfig: { cwd: folder, workspaceRoots: [folder] }, historyLimit: 10 }
  const create = (runtime: RuntimeProcess) =>
    runtime.ask("session/start", { idempotencyKey: "create", ...config })
  // Both requests carry the same key and are under way together, so the second can't count on a
  // finished answer to the first.
  const [one, other] = await Promise.all([create(first), create(first)])
  const sessionId = one.state.session.id
  expect(other.state.session.id).toBe(sessionId)

  const message = { sessionId, ...aMessage("What is here?", "message") }
  const { turn } = await first.ask("turn/start", message)
  await turnEnd(first, turn.id)
  const entries = [
    { role: "user" as const, content: [{ type: "text" as const, text: "Queued" }], annotations: {} }
  ]
  const enqueue = { sessionId, idempotencyKey: "queued", entries }
  const queued = await first.ask("session/turn/enqueue", enqueue)
  // The queued turn has to be over before the kill, or the count of turns and the empty queue
  // below would depend on timing.
  await turnEnd(first, queued.turnId ?? "")
  const fork = { sessionId, idempotencyKey: "fork" }
  const copy = await first.ask("session/fork", fork)
  const goal = { sessionId, idempotencyKey: "goal", objective: "Rest", status: "paused" as const }
  const set = await first.ask("goals/set", goal)
  await first.kill()

  const second = await start()
  expect((await create(second)).state.session.id).toBe(sessionId)
  // From here on the same requests go to a new process, which must give the old answers without
  // doing the work again.
  expect(await second.ask("turn/start", message)).toEqual({ turn })
  expect(await second.ask("session/turn/enqueue", enqueue)).toEqual(queued)
  expect(await second.ask("session/fork", fork)).toEqual(copy)
  expect(await second.ask("goals/set", goal)).toEqual(set)
  const { turns, turnQueue } = await readState(second, sessionId)
  // Two turns are the direct message and the queued one; a repeated request that did its work
  // again would add to them.
  expect({ turns: turns?.length, items: turnQueue?.items }).toEqual({ turns: 2, items: [] })
  // The session and its one fork.
  expect((await second.ask("session/list", { limit: 10 })).items).toHaveLength(2)

  // A refusal is no answer to keep, and a session that was deleted no reason to give it again.
  await second.ask("session/delete", { sessionId })
  expect((await create(second)).state.session.id).not.toBe(sessionId)
})

it("reads a long history page by page, until a cut makes its cursors stale", async () => {
  const { home, folder, start } = aHome()
  // No multiple of the page size: 4001 is 13 pages of 300 and 101 left over, so a page that isn't
  // full is read too.
  const total = 4001
  const messages = Array.from({ length: total }, (_, index) => ({
    role: index % 2 === 0 ? "user" : "assistant",
    text: `Message ${index}`,
    at: 1_700_000_000_000 + index
  }))
  mkdirSync(join(home, "imports", "notebook"), { recursive: true })
  const file = join(home, "imports", "notebook", "long.json")
  writeFileSync(file, JSON.stringify({ id: "long", title: "Long", folder, messages }))
  const runtime = await start()
  await runtime.ask("imports/start", { harnesses: ["notebook"] })
  await runtime.hear("imports/updated", ({ job }) => job?.status === "completed")
  // Once is enough.
  await runtime.ask("imports/start", { harnesses: ["notebook"] })
  // The first import had a completed job as well, so the status alone wouldn't tell them apart;
  // the event number asks for a later notice.
  await runtime.hear(
    "imports/updated",
    ({ job, eventId }) => job?.status === "completed" && eventId > 2
  )
  const { items } = await runtime.ask("session/list", { limit: 10 })
  // The list must match in length too, so a second import that made another session would fail
  // here.
  expect(items).toMatchObject([{ title: "Long", harness: "notebook" }])

  const sessionId = items[0]?.id ?? ""
  const state = await readState(runtime, sessionId, 300)
  const texts = [...(state.history ?? [])]
  const page = { limit: 300, direction: "backward" as const }
  let cursor = state.historyBeforeCursor
  while (typeof cursor === "string") {
    const older = await runtime.ask("session/history/list", {
      sessionId,
      page: { ...page, cursor }
    })
    // Pages come from the newest to the oldest, but each is in reading order itself, so it goes in
    // front as a whole.
    texts.unshift(...older.history.entries)
    cursor = older.history.cursor.before
  }
  expect(texts.map(textOf)).toEqual(messages.map(({ text }) => text))

  await resume(runtime, sessionId, folder)
  // The hundredth entry from the end is index 4001 - 100 = 3901, "Message 3901". The summary takes
  // the place of everything up to and including it.
  const entryId = texts.at(-100)?.id ?? ""
  const summary = { sessionId, idempotencyKey: "summary", entryId, scope: "up_to_here" as const }
  const { checkpoint } = await runtime.ask("session/summarize", summary)
  // `state` still holds the cursor from before the summary, which points into the part that was
  // cut away.
  const stale = { sessionId, page: { ...page, cursor: state.historyBeforeCursor ?? "" } }
  expect(await runtime.refusalOf("session/history/list", stale)).toMatchObject({
    code: "stale_cursor"
  })
  const left = await readState(runtime, sessionId)
  expect(left.history?.[0]).toEqual(checkpoint)
  // The checkpoint and the 99 messages from 3902 to 4000.
  expect(left.history).toHaveLength(100)
  expect(left.historyBeforeCursor).toBeNull()
})

it("waits on for an answer over restarts, and then goes on with it", patience, async () => {
  const { folder, start } = aHome()
  let runtime = await start()
  const sessionId = await startSession(runtime, folder)
  const { turn } = await runtime.ask("turn/start", { sessionId, ...aMessage("Which database?") })
  await runtime.hear("session/state/updated", ({ changes }) => isAsking(changes?.activeCallbacks))
  const asked = await readState(runtime, sessionId)

  // The question has to outlast both ways to stop, one after the other, and the second starts from
  // a process that had only restored it.
  for (const end of ["kill", "end"] as const) {
    await runtime[end]()
    runtime = await start()
    const { items } = await runtime.ask("session/list", { owesReply: true, limit: 10 })
    expect(items.map(({ id }) => id)).toEqual([sessionId])
    await resume(runtime, sessionId, folder, "owedReply")
    const { session, history, activeCallbacks } = await readState(runtime, sessionId)
    // Compares with the state before the first stop, so a question that was asked anew or text
    // written twice would show as a difference.
    expect({ status: session.status, history, activeCallbacks }).toEqual({
      status: asked.session.status,
      history: asked.history,
      activeCallbacks: asked.activeCallbacks
    })
  }
  const { entries } = await runtime.ask("session/pendingCallbacks/read", {})
  const { callbackId = "" } = entries[0]?.callback ?? {}
  const answers = [
    { question: "Which one do you lean towards?", answer: "Plain files", isOther: false }
  ]
  const output = { type: "user_input" as const, result: { answers } }
  await runtime.ask("callback/result", { sessionId, result: { callbackId, output } })
  await turnEnd(runtime, turn.id)
  const { history = [] } = await readState(runtime, sessionId)
  // The sentence before the question stands here once, although the turn was taken up twice after
  // it had been written.
  expect(history.map((entry) => (entry.type === "message" ? textOf(entry) : entry.type))).toEqual([
    "Which database?",
    "That depends on three things which the folder doesn't tell me.",
    "callback",
    "Plain files it is."
  ])
})

const isAsking = (callbacks: readonly unknown[] = []): boolean => callbacks.length > 0

/**
 * Approves one call only. The test above has an `output` of its own, which hides this one there.
 */
const output = { type: "approval" as const, decision: { type: "approve" as const } }
const isAsked = (runtime: RuntimeProcess) =>
  runtime.hear("session/state/updated", ({ changes }) => isAsking(changes?.activeCallbacks))

it.each(["kill", "end"] as const)(
  "does what is allowed after a restart (%s), and asks no second time",
  patience,
  async (end) => {
    const { folder, start } = aHome()
    mkdirSync(join(folder, "dist"))
    const first = await start()
    const agentConfig = { cwd: folder, workspaceRoots: [folder], approvalPolicy: "ask" as const }
    const sessionId = await startSession(first, folder, { agentConfig })
    const message = aMessage("Clean the build folder")
    const { turn } = await first.ask("turn/start", { sessionId, ...message })
    await isAsked(first)
    await first[end]()

    const second = await start()
    await resume(second, sessionId, folder, "owedReply")
    const { activeCallbacks } = await readState(second, sessionId)
    const { callbackId = "" } = activeCallbacks?.[0] ?? {}
    await second.ask("callback/result", { sessionId, result: { callbackId, output } })
    await turnEnd(second, turn.id)
    expect(existsSync(join(folder, "dist"))).toBe(false)
    const { history = [] } = await readState(second, sessionId)
    // Collects the state of each shell step; a single "completed" means that the step from before
    // the restart was finished, with no cancelled one left beside it.
    const commands = history.flatMap((entry) =>
      entry.type === "effect" && entry.detail.kind === "shell" ? [entry.state.status] : []
    )
    expect(commands).toEqual(["completed"])
    expect(history.filter(({ type }) => type === "callback")).toHaveLength(1)
  }
)

it("asks anew about a command that was allowed and has begun", patience, async () => {
  const { folder, start } = aHome()
  mkdirSync(join(folder, "dist"))
  // The first half leaves a line for each run, and the sleep keeps the command unfinished, so that
  // the kill cuts it off after its effect.
  const clean = "echo paid >> paid.txt; sleep 60"
  writeFileSync(join(folder, "package.json"), JSON.stringify({ scripts: { clean } }))
  const payments = () =>
    existsSync(join(folder, "paid.txt")) ? readFileSync(join(folder, "paid.txt"), "utf8") : ""
  const agentConfig = { cwd: folder, workspaceRoots: [folder], approvalPolicy: "ask" as const }
  let runtime = await start()
  const sessionId = await startSession(runtime, folder, { agentConfig })
  await runtime.ask("turn/start", { sessionId, ...aMessage("Clean the build folder") })
  // What the file should hold after each approval. In the first round it doesn't exist yet and the
  // question is a plain one; in the second it holds one line, and the question must say that the
  // command may have run.
  for (const paid of ["paid\n", "paid\npaid\n"]) {
    await isAsked(runtime)
    const { activeCallbacks } = await readState(runtime, sessionId)
    expect(activeCallbacks).toMatchObject([
      { detail: payments() === "" ? { kind: "approval" } : { mayHaveRun: true } }
    ])
    const { callbackId = "" } = activeCallbacks[0] ?? {}
    await runtime.ask("callback/result", { sessionId, result: { callbackId, output } })
    // Killing before the line is written would leave open whether the command had begun, and with
    // it which question comes next.
    await runtime.until(() => payments() === paid || undefined)
    await runtime.kill()
    runtime = await start()
    await resume(runtime, sessionId, folder, "owedReply")
  }
  await isAsked(runtime)
  // A third question is open and unanswered, so there are still two lines for two approvals: the
  // restart ran nothing by itself.
  expect(payments()).toBe("paid\npaid\n")
})
