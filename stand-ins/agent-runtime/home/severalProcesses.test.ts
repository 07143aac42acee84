/*
 * Runs real runtime processes on a home of their own and checks what reaches beyond a single one:
 * who holds a session, what a second process may do with it, what remains when the holder dies,
 * how channels share one runtime, and whether started programs end with it. The steps of a test
 * build on each other, so their order matters: a session, a turn and its open question are made
 * early and used later. News from the runtime or polling marks when a step is done, instead of
 * fixed pauses.
 */
import { execFileSync } from "node:child_process"
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aHome } from "../fixtures/aHome.ts"
import { aMessage, readState, startSession, turnEnd, work } from "../fixtures/RuntimeProcess.ts"

/**
 * An answer that picks nothing: the test needs the question closed and doesn't care how.
 */
const cancelled = {
  type: "user_input" as const,
  result: { answers: [], cancelled: true }
}

it("lets one process work in a session, and another see and answer it", async () => {
  const { folder, start } = aHome()
  // Only the second process watches session states, because it is the one that waits for "blocked"
  // further down.
  const [holder, other] = await Promise.all([start(), start({ watchSessionStates: true })])
  expect(await other.ask("session/leases/read", {})).toEqual({ leases: [] })
  const sessionId = await startSession(holder, folder, { title: "First" })
  const leaseHolder = holder.child.pid ?? 0
  await other.hear("session/leases/updated", ({ leases }) =>
    leases.some((lease) => lease.sessionId === sessionId && lease.leaseHolder === leaseHolder)
  )
  // The same request is sent twice: refused while the holder lives, accepted once it is dead.
  const resume = {
    sessionId,
    agentConfig: { cwd: folder, workspaceRoots: [folder] },
    historyLimit: 10,
    trigger: "view"
  }
  expect(await other.refusalOf("session/resume", resume)).toMatchObject({
    code: "conflict",
    data: { reason: "session_held", processId: leaseHolder }
  })

  // What one renames, the other has renamed as well.
  await other.ask("session/rename", { sessionId, title: "Second" })
  await holder.hear("session/state/updated", ({ changes }) => changes?.session?.title === "Second")

  const { turn } = await holder.ask("turn/start", { sessionId, ...aMessage("Which database?") })
  // The question is open only once the turn is blocked; a read of the callbacks before that could
  // find none.
  await other.hear("session/states/updated", ({ status }) => status.type === "blocked")
  const { entries } = await other.ask("session/pendingCallbacks/read", {})
  expect(entries).toMatchObject([
    { sessionId, title: "Second", callback: { state: { status: "open" } } }
  ])
  const { callbackId = "" } = entries[0]?.callback ?? {}
  const answer = { sessionId, callbackId, kind: "user_input", output: cancelled }
  expect(await other.ask("session/pendingCallback/answer", answer)).toEqual({ answered: true })
  await turnEnd(holder, turn.id)
  // The same answer a second time finds the question closed. That comes back as an ordinary result
  // with a reason, not as a refused request.
  expect(await other.ask("session/pendingCallback/answer", answer)).toMatchObject({
    answered: false,
    reason: "callback_closed"
  })
  const settled = await other.ask("session/pendingCallbacks/read", { status: "settled" })
  expect(settled.entries).toMatchObject([{ sessionId, callback: { callbackId } }])

  // A process that hangs is named; one that dies leaves its sessions to the others.
  holder.child.kill("SIGSTOP")
  // A stopped process keeps its sockets open, so no connection ends and only the time limit in
  // Peers.ask shows that it is silent.
  expect((await other.ask("session/turnsInFlight/read", {})).unanswered).toEqual([leaseHolder])
  // Death does close the sockets, which is how the other process learns that the lease is free.
  await holder.kill()
  await other.hear("session/leases/updated", ({ leases }) =>
    leases.some((lease) => lease.sessionId === sessionId && lease.leaseHolder === null)
  )
  await other.ask("session/resume", resume)
  // Resuming alone would not show that the session can be worked in, so a whole turn is run in it.
  await work(other, sessionId, "What is here?")
})

it("serves several connections over one pair of pipes", async () => {
  const { folder, start } = aHome()
  const runtime = await start({ watchSessionStates: true })
  for (const purpose of ["catalogue", "session"] as const) {
    await runtime.ask("channel/open", { channelId: purpose, purpose })
  }
  const start1 = {
    idempotencyKey: "one",
    agentConfig: { cwd: folder, workspaceRoots: [folder] },
    historyLimit: 10
  }
  // The last argument names the channel. The session and its turn run over "session", while
  // "catalogue" only listens and reads.
  const { state } = await runtime.ask("session/start", start1, "session")
  const { id: sessionId } = state.session
  await runtime.ask("turn/start", { sessionId, ...aMessage("Which database?") }, "session")
  const changed = await runtime.hear("session/state/updated")
  expect(changed.sessionId).toBe(sessionId)
  // What the app has asked for at the start holds for each of them.
  await runtime.until(() =>
    runtime.heard.find(
      ({ method, channelId }) => method === "session/states/updated" && channelId === "catalogue"
    )
  )

  await runtime.ask("channel/close", { channelId: "session" })
  // Closing the channel that began the session gives up its lease, although the runtime itself
  // lives on. The session stays in the list, as the next request checks.
  expect(await runtime.ask("session/leases/read", {}, "catalogue")).toEqual({ leases: [] })
  const { items } = await runtime.ask("session/list", { owesReply: true, limit: 5 }, "catalogue")
  expect(items.map(({ id }) => id)).toEqual([sessionId])
})

// The long limit leaves room for two rounds, each of which may poll for up to 30 seconds at its
// end.
it("ends what it has started, however it ends itself", { timeout: 120_000 }, async () => {
  const { folder, start } = aHome()
  // Port 0 lets the system pick a free port, so a round can't fail because another program has the
  // port.
  const server = `require("http").createServer((_, answer) => answer.end("Hello"))
    .listen(0, function () { console.log("http://localhost:" + this.address().port) })`
  writeFileSync(join(folder, "server.js"), server)
  writeFileSync(
    join(folder, "package.json"),
    JSON.stringify({ scripts: { dev: "node server.js" } })
  )
  for (const way of ["end", "kill"] as const) {
    const runtime = await start()
    const sessionId = await startSession(runtime, folder)
    await work(runtime, sessionId, "Start the dev server")
    const state = await readState(runtime, sessionId)
    // The server has to be seen running first, or the empty list at the end of the round would
    // prove nothing.
    expect(state.backgroundProcesses).toMatchObject([{ status: "running" }])
    await runtime[way]()
    // Polled, because the programs may need a moment to end after the runtime has.
    await expect.poll(() => processesIn(folder), { timeout: 30_000 }).toEqual([])
  }
})

/** Programs whose working folder is the given one. */
function processesIn(folder: string): readonly string[] {
  // Reads the working folders from Linux's /proc. A process may vanish while ls runs, or keep its
  // link unreadable; "|| true" keeps the failing exit code from making execFileSync throw.
  const links = execFileSync("sh", ["-c", "ls -l /proc/[0-9]*/cwd 2>/dev/null || true"])
  return String(links)
    .split("\n")
    .filter((line) => line.endsWith(` -> ${folder}`))
}
