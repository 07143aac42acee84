/*
 * Checks how modules live within sessions, using a counter that stores its number and logs when it
 * begins and ends. Calls go through the counting.next tool, and a module starts as a result of
 * such a call. The tests cover one start per session, counts that outlast a run, deletion, a
 * failed start, and moves to another folder. Where timing matters, a call is forked to start at
 * once or a listener is held back by a Deferred.
 */
import { it } from "@effect/vitest"
import { Deferred, Effect, Fiber, Schema, Stream } from "effect"
import { mkdtempSync } from "node:fs"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { expect } from "vitest"
import { callTool } from "./fixtures/callTool.ts"
import { countingModule } from "./fixtures/countingModule.ts"
import { moduleHostsOf } from "./fixtures/moduleHostsOf.ts"
import { defineOskaModuleHost, type ModuleScope } from "./OskaModuleHost.ts"
import { OskaModuleHosts } from "./OskaModuleHosts.ts"

/** Counts in its storage what the agent calls, and tells what happens to it. */
function aCounter(
  onStart: (scope: ModuleScope) => Effect.Effect<void, unknown> = () => Effect.void
) {
  const log: string[] = []
  const host = defineOskaModuleHost({
    module: countingModule,
    agentTools: [
      { name: "next", description: "Counts", input: Schema.Struct({}), output: Schema.Int }
    ],
    start: Effect.fnUntraced(function* (scope: ModuleScope) {
      const { session, storage } = scope
      // Runs before the log entry and the finalizer, so a start that fails here leaves nothing in
      // the log.
      yield* onStart(scope)
      const cwd = yield* session.cwd
      log.push(`begins in ${cwd}`)
      yield* Effect.addFinalizer(() => Effect.sync(() => log.push(`ends in ${cwd}`)))
      const next = Effect.gen(function* () {
        // An empty storage counts as 0, so the first call gives 1.
        yield* storage.update((count) => Number(count ?? 0) + 1)
        return yield* storage.read
      })
      return {
        rpc: countingModule.rpc.toLayer({ "count.next": () => Effect.map(next, String) }),
        agentTools: { calls: { next: () => next } }
      }
    })
  })
  return { host, log }
}

const countIn = (session: string) => callTool("counting.next", {}, session)

const unavailable = (message: string) => ({
  error: {
    code: "client_tool_unavailable",
    message: `Client tool counting.next is unavailable: ${message}`
  }
})

it.effect("runs a module once for each session, and keeps what it stores", () => {
  const { host, log } = aCounter()
  const folder = mkdtempSync(join(tmpdir(), "modules-"))
  // Both runs below use this one folder, which is what lets the last count go on from 2 to 3.
  const start = moduleHostsOf({ hosts: [host], folder })
  return Effect.gen(function* () {
    // Effect.all runs these one after another by default, so the second call for a finds 1 and
    // gives 2, while b keeps a count of its own.
    const counts = Effect.all([countIn("a"), countIn("b"), countIn("a")])
    expect(yield* Effect.provide(counts, start)).toEqual([
      { output: 1 },
      { output: 1 },
      { output: 2 }
    ])
    // Session a begins once despite its two calls. Sorting keeps the order between the sessions
    // out of the check.
    expect(log.toSorted()).toEqual(["begins in /a", "begins in /b", "ends in /a", "ends in /b"])
    expect(yield* Effect.provide(countIn("a"), start)).toEqual({ output: 3 })
  })
})

it.effect("keeps still while a session is deleted, and never begins for it again", () => {
  const { host, log } = aCounter()
  return Effect.gen(function* () {
    const { sessions } = yield* OskaModuleHosts
    yield* countIn("a")
    // The steps follow a deletion: suspend, dispose, remove the storage, then resume.
    const resume = yield* Effect.promise(() => sessions.suspend("a"))
    yield* Effect.promise(() => sessions.dispose("a"))
    // Started at once, so that the call is already waiting while the storage is removed.
    const late = yield* Effect.forkChild(countIn("a"), { startImmediately: true })
    yield* Effect.promise(() => sessions.removeStorage("a"))
    // The waiting call has not begun the module again; the only end comes from dispose.
    expect(log).toEqual(["begins in /a", "ends in /a"])
    resume()
    expect(yield* Fiber.join(late)).toEqual(unavailable("The session has ended"))
    expect(yield* countIn("b")).toEqual({ output: 1 })
  }).pipe(Effect.provide(moduleHostsOf({ hosts: [host] })))
})

it.effect("goes on after a session that was not deleted after all", () => {
  const { host } = aCounter()
  return Effect.gen(function* () {
    const { sessions } = yield* OskaModuleHosts
    const resume = yield* Effect.promise(() => sessions.suspend("a"))
    // Made while the session is suspended. With no dispose before resume, the call goes through
    // instead of failing.
    const late = yield* Effect.forkChild(countIn("a"), { startImmediately: true })
    resume()
    expect(yield* Fiber.join(late)).toEqual({ output: 1 })
  }).pipe(Effect.provide(moduleHostsOf({ hosts: [host] })))
})

it.effect("begins a module anew that did not start", () => {
  let attempts = 0
  const { host } = aCounter(() => (++attempts === 1 ? Effect.fail("no room") : Effect.void))
  return Effect.gen(function* () {
    // The failed start must not be kept: the second call starts the module again, and gives 1
    // because the first one stored nothing.
    expect(yield* countIn("a")).toEqual(unavailable("The module counting did not start: no room"))
    expect(yield* countIn("a")).toEqual({ output: 1 })
  }).pipe(Effect.provide(moduleHostsOf({ hosts: [host] })))
})

it.effect("lets a session move once its modules work in the new folder", () => {
  // Holds the module's listener back, so that the test can look while the move is still under way.
  const arrived = Deferred.makeUnsafe<void>()
  const folders: string[] = []
  // The listener is forked so that the start does not wait for the stream of folder changes.
  const { host } = aCounter(({ session }) =>
    session.cwdChanges.pipe(
      Stream.runForEach((cwd) =>
        Effect.andThen(
          Deferred.await(arrived),
          Effect.sync(() => folders.push(cwd))
        )
      ),
      Effect.forkDetach({ startImmediately: true }),
      Effect.asVoid
    )
  )
  return Effect.gen(function* () {
    const { sessions } = yield* OskaModuleHosts
    yield* countIn("a")
    const move = sessions.cwdChanged("a", "/worktree")
    // The runtime tells of the same move.
    const told = sessions.cwdChanged("a", "/worktree")
    // Neither notice has been worked through yet, as the listener still waits for the Deferred.
    expect(folders).toEqual([])
    Deferred.doneUnsafe(arrived, Effect.void)
    yield* Effect.promise(() => Promise.all([move, told]))
    // Two notices of the same folder reach the module as one change.
    expect(folders).toEqual(["/worktree"])
  }).pipe(Effect.provide(moduleHostsOf({ hosts: [host] })))
})

it.effect("tells the next account nothing of where a session worked", () => {
  const folders: string[] = []
  const { host } = aCounter(({ session }) =>
    session.cwdChanges.pipe(
      Stream.runForEach((cwd) => Effect.sync(() => folders.push(cwd))),
      Effect.forkDetach({ startImmediately: true }),
      Effect.asVoid
    )
  )
  return Effect.gen(function* () {
    const { forgetAccount, sessions } = yield* OskaModuleHosts
    // No module runs yet, so the new folder could only reach one that starts later, which is what
    // forgetAccount has to prevent.
    yield* Effect.promise(() => sessions.cwdChanged("a", "/worktree"))
    yield* forgetAccount
    yield* countIn("a")
    expect(folders).toEqual([])
  }).pipe(Effect.provide(moduleHostsOf({ hosts: [host] })))
})
