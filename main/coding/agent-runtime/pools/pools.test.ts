/*
 * Runs pools against fixture runtimes that are real processes, and checks which process serves
 * whom, what happens when one dies, and that closing ends them. `aPool` gives each runtime the
 * path of a notes file, where it writes its pid at the start and, by default, the stops it is
 * asked for. `started` reads the pids back, so that a test can compare them with `processId()` or
 * kill one. Pools, log and folder are made anew for each test.
 */
import { mkdtemp, readFile, rm } from "node:fs/promises"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { addLogSink, type LogLine } from "../../../base/telemetry/index.ts"
import type { CredentialBroker } from "../connection/startOptions.ts"
import { aRuntime, isRunning } from "../fixtures/aRuntime.ts"
import type { FixtureRuntime } from "../fixtures/runtime.ts"
import { AppServerConnectionPool, type AppServerPoolOptions } from "./AppServerConnectionPool.ts"

let folder: string
let pools: AppServerConnectionPool[]
let log: LogLine[]
let stopLog: () => void
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), "runtimes-"))
  pools = []
  log = []
  stopLog = addLogSink((line) => log.push(line))
})
afterEach(async () => {
  // Pools close first, because their runtimes may still write into the folder that is removed
  // below.
  await Promise.all(pools.map((pool) => pool.close()))
  stopLog()
  await rm(folder, { recursive: true })
})

/** Its runtimes note when they start, and which sessions they are told to stop. */
function aPool(
  options: Partial<AppServerPoolOptions> = {},
  behave: (runtime: FixtureRuntime) => void = ({ answers }) => {
    // This runs in the runtime's own process, so the path comes from its environment and
    // `process.pid` is the runtime's pid.
    const { appendFileSync } = process.getBuiltinModule("node:fs")
    const note = (line: string | number) => appendFileSync(process.env["NOTES"]!, `${line}\n`)
    answers["session/stop"] = (params) => note(JSON.stringify(params))
    note(process.pid)
  }
): AppServerConnectionPool {
  const { command, ...start } = aRuntime(behave)
  const env = { ...process.env, NOTES: join(folder, "notes") }
  // `options` come last, so a test can replace anything set here.
  const pool = new AppServerConnectionPool({ ...start, command: { ...command, env }, ...options })
  pools.push(pool)
  return pool
}
const readNotes = async (): Promise<readonly string[]> =>
  (await readFile(join(folder, "notes"), "utf8")).trim().split("\n")
/** Waits until so many runtimes have started, and gives their process ids. */
const started = async (count: number): Promise<readonly number[]> =>
  vi.waitFor(async () => {
    // Notes of stops are JSON, which `Number` turns into NaN, so only pids are left. While the
    // file doesn't exist yet the read fails, and `waitFor` tries again.
    const pids = (await readNotes()).map(Number).filter(Number.isFinite)
    expect(pids).toHaveLength(count)
    return pids
  }, 20_000)

/**
 * Pids differ from run to run, so they are cut out before messages are compared.
 */
const messages = () => log.map(({ message }) => message.replace(/pid \d+/, "pid"))

it("has a process ready for the next session, and another one after that", async () => {
  const pool = aPool()
  await pool.start()
  // Pids stand in the order of the starts: the catalogue's process first, then the spare.
  const [catalogue, spare] = await started(2)
  expect(pool.liveCatalogue()?.processId()).toBe(catalogue)
  const session = await pool.acquireConnection()
  expect(session.connection.processId()).toBe(spare)
  await started(3)
  // Only the first two are compared, as the third process may or may not have its connection by
  // now.
  expect(pool.liveProcessConnections().slice(0, 2)).toEqual([
    pool.liveCatalogue(),
    session.connection
  ])
  expect(pool.liveConnectionForProcess(spare!)).toBe(session.connection)
  // The set names connections to pass over, and the spare's process has no other one.
  expect(pool.liveConnectionForProcess(spare!, new Set([session.connection]))).toBeUndefined()
  expect(await pool.acquireConnectionOn(spare!)).toBeUndefined()
})

it("replaces a spare that has died, once, and not at once", async () => {
  const pool = aPool()
  await pool.start()
  const [, spare] = await started(2)
  // A noted pid only shows that the process runs. The kill waits until both connections are
  // listed, so that it hits a finished spare and not one still connecting.
  await vi.waitFor(() => expect(pool.liveProcessConnections()).toHaveLength(2), 10_000)
  process.kill(spare!, "SIGKILL")
  const [, , next] = await started(3)
  const session = await pool.acquireConnection()
  expect(session.connection.processId()).toBe(next)
  // The whole list is compared, so a second report of the same death would show up here.
  expect(messages()).toEqual([
    "App-server catalogue connection assigned (pid)",
    "App-server connection failed"
  ])
  // The tag carries the kind of the end, here that of SIGKILL.
  expect(log[1]!.fields).toContain(`"app_server_failure":"ended_by_signal"`)
})

it("stops the session that a connection is given back with, and offers it to nobody meanwhile", async () => {
  const pool = aPool()
  const session = await pool.acquireConnection()
  const pid = session.connection.processId()!
  void session.release("s1", "idle")
  // The second release comes while the first is still under way, and must not send another stop.
  void session.release("s1", "idle")
  // Nothing is awaited before this line, so the connection has to be withdrawn as soon as
  // `release` is called.
  expect(pool.liveConnectionForProcess(pid)).toBeUndefined()
  await vi.waitFor(() => expect(isRunning(pid)).toBe(false), 10_000)
  const stops = (await readNotes()).filter((line) => line.startsWith("{"))
  expect(stops).toEqual([`{"sessionId":"s1","reason":"idle"}`])
})

/** Credentials whose audience changes whenever somebody says so. */
function aBroker(getAudience: () => string): CredentialBroker & { readonly change: () => void } {
  const listeners = new Set<() => void>()
  return {
    // A getter, so that each read asks for the audience of that moment.
    get audience() {
      return getAudience()
    },
    resolve: async () => ({ status: "unavailable", reason: "transient" }),
    onInvalidated: (listener) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    change: () => {
      for (const listener of listeners) listener()
    }
  }
}

it("asks with new credentials after a change, and lets sessions go on", async () => {
  let audience = "one"
  const platformCredentials = aBroker(() => audience)
  const pool = aPool({ platformCredentials })
  const catalogue = await pool.catalogue()
  const session = await pool.acquireConnection()
  // Listens before the change, or the refresh could be missed.
  const refreshed = new Promise((resolve) => pool.onCatalogueRefreshed(resolve))
  // The new audience has to be in place before the listeners hear of the change and read it.
  audience = "two"
  platformCredentials.change()
  expect(await refreshed).toBe(pool.liveCatalogue())
  expect(await pool.catalogue()).toBe(pool.liveCatalogue())
  expect(pool.liveCatalogue()).not.toBe(catalogue)
  // The catalogue with the old credentials is closed, while the session opened with them stays.
  expect(catalogue.isOpen()).toBe(false)
  expect(session.connection.isOpen()).toBe(true)
})

it("gives a catalogue even while the credentials change all the time", async () => {
  let changes = 0
  // Each read gives another audience, "0", "1", "2" and so on, so waiting for two equal reads
  // would go on forever.
  const pool = aPool({ platformCredentials: aBroker(() => String(changes++)) })
  expect((await pool.catalogue()).isOpen()).toBe(true)
})

it("gives out no connection to a process that dies at its start", async () => {
  const pool = aPool({}, ({ answers }) => {
    const { initialize } = answers
    answers["initialize"] = (params) => {
      process.stderr.write("no home folder\n")
      // The exit is put off, so the answer to `initialize` may still get out. That is why
      // acquiring can either fail or give a connection that fails soon after, and both ways have
      // to carry the stderr text.
      setImmediate(() => process.exit(1))
      return initialize!(params, undefined)
    }
  })
  const failure = await pool.acquireConnection().then(
    // Its exit may need a moment to show.
    ({ connection }) => new Promise((resolve) => connection.onError(resolve)),
    (error: unknown) => error
  )
  expect(failure).toMatchObject({ stderr: "no home folder\n" })
})

it.each([{ multiplex: false }, { multiplex: true }])(
  "ends, whatever hangs (several connections a process: $multiplex)",
  async ({ multiplex }) => {
    const pool = aPool({ multiplex, closeTimeoutMs: 500 }, ({ answers }) => {
      // The runtime doesn't answer its first request, ignores SIGTERM and keeps itself alive with
      // a timer, so neither patience nor a polite signal ends it.
      answers["initialize"] = () => new Promise(() => {})
      process.on("SIGTERM", () => {})
      process.getBuiltinModule("node:fs").appendFileSync(process.env["NOTES"]!, `${process.pid}\n`)
      setInterval(() => {}, 1000)
    })
    const session = pool.acquireConnection()
    // The expectation is attached before the pool closes, so the rejection has a handler when it
    // comes.
    const refused = expect(session).rejects.toThrow(/aborted|closed/)
    // Without a running process `close` would have nothing stubborn to end.
    const [pid] = await started(1)
    await pool.close()
    await refused
    await vi.waitFor(() => expect(isRunning(pid!)).toBe(false), 10_000)
    await expect(pool.acquireConnection()).rejects.toThrow("App server connection closed")
  }
)

/** Says on each channel what it is asked there. */
const anEcho = ({ answers, tell }: FixtureRuntime): void => {
  // The warning goes out on the channel of the request, which shows whether messages reach the
  // right session.
  answers["session/pin"] = ({ sessionId }, channelId) => tell("warning", { sessionId }, channelId)
  answers["session/stop"] = () => new Promise(() => {})
  // After a rename, closing a channel hangs too. The flag belongs to the process, so it holds for
  // all its channels.
  let isStuck = false
  answers["session/rename"] = () => void (isStuck = true)
  answers["channel/close"] = () => (isStuck ? new Promise(() => {}) : null)
}

it("lets sessions share processes, each with its own messages", async () => {
  const limits = { maxProcesses: 2, sessionsPerProcess: 2 }
  const pool = aPool({ multiplex: true, multiplexLimits: limits }, anEcho)
  await pool.start()
  const sessions = [
    await pool.acquireConnection(),
    await pool.acquireConnection(),
    await pool.acquireConnection()
  ].map(({ connection }) => connection)
  const [one, two, three] = sessions.map((connection) => connection.processId())
  // With two sessions a process, the first two fill the catalogue's process and the third needs
  // another.
  expect([one, two]).toEqual(Array(2).fill(pool.liveCatalogue()!.processId()))
  expect(three).not.toBe(one)
  // The session is there already, so there has to be room.
  expect((await pool.acquireConnectionOn(one!))?.connection.processId()).toBe(one)
  // The pool has started no process with pid 1, so there is nothing to connect to.
  expect(await pool.acquireConnectionOn(1)).toBeUndefined()

  const heard: unknown[] = []
  for (const [index, connection] of sessions.entries()) {
    connection.onMessage(({ params }) => void heard.push([index, params]))
  }
  await sessions[1]!.request("session/pin", { sessionId: "b", pinned: true })
  await sessions[0]!.request("session/pin", { sessionId: "a", pinned: true })
  // Each message is heard once, by the connection that asked: index 1 for "b", then index 0 for
  // "a".
  expect(heard).toEqual([
    [1, { sessionId: "b" }],
    [0, { sessionId: "a" }]
  ])

  const exited = new Promise((resolve) => pool.onProcessExit(resolve))
  process.kill(one!, "SIGKILL")
  expect(await exited).toBe(one)
  // Both sessions of the killed process end with it, and the third lives on in its own.
  expect(sessions.map((connection) => connection.isOpen())).toEqual([false, false, true])
  // One dead process gives one report, however many connections it carried.
  expect(messages().filter((message) => message.endsWith("failed"))).toHaveLength(1)
  // The catalogue was in the killed process, so this one has to be new.
  expect((await pool.catalogue()).isOpen()).toBe(true)
})

it("gives up a process whose session does not stop, once the others have left it", async () => {
  const pool = aPool({ multiplex: true, multiplexLimits: { closeTimeoutMs: 200 } }, anEcho)
  const stuck = await pool.acquireConnection()
  const other = await pool.acquireConnection()
  const pid = other.connection.processId()!
  // This makes the coming `channel/close` hang, so `discard` runs into the limit of 200 ms.
  await stuck.connection.request("session/rename", { sessionId: "a", title: "stuck" })
  await stuck.discard()
  expect(messages()).toEqual([
    "App-server channel close timed out; retiring the process (pid) until its other chats close"
  ])
  expect(other.connection.isOpen()).toBe(true)
  // The retired process still serves `other`, but takes nobody new.
  expect((await pool.acquireConnection()).connection.processId()).not.toBe(pid)
  // The last session leaves. `session/stop` gets no answer from this runtime, and the process has
  // to end all the same.
  void other.release("b")
  await vi.waitFor(() => expect(isRunning(pid)).toBe(false), 10_000)
})
