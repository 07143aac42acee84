/*
 * Checks one race: a session moves from /first to /second while the first request for its
 * workspace still waits, with two deferreds deciding when the folder lookup and the storage read
 * finish.
 */
import { it } from "@effect/vitest"
import { Deferred, Effect, Fiber, Queue, Schema, Stream } from "effect"
import { expect } from "vitest"
import { aModuleScope } from "../fixtures/aModuleScope.ts"
import { countingModule } from "../fixtures/countingModule.ts"
import { makeViewStateStore } from "./makeViewStateStore.ts"
import { makeWorkspaces } from "./makeWorkspaces.ts"

const options = {
  makeStore: makeViewStateStore(Schema.String, () => "new"),
  failures: { unavailable: "unavailable", changed: "changed" }
}

it.effect("stays with the session that moves on while somebody asks where it works", () =>
  Effect.gen(function* () {
    const moves = yield* Queue.unbounded<string>()
    const asked = yield* Deferred.make<string>()
    const read = yield* Deferred.make<void>()
    const { session, storage } = aModuleScope(countingModule, {
      cwd: "/first",
      cwdChanges: Stream.fromQueue(moves)
    })
    const slow = {
      session: { ...session, cwd: Deferred.await(asked) },
      storage: { ...storage, read: Effect.andThen(Deferred.await(read), storage.read) }
    }
    const workspaces = yield* makeWorkspaces(slow, options)
    const first = yield* Effect.forkChild(workspaces.get, { startImmediately: true })
    yield* Queue.offer(moves, "/second")
    yield* Effect.yieldNow
    // The old folder arrives only now: `enter` queues behind the move, then finds /second as
    // current and returns it, since a lookup is not a move.
    yield* Deferred.succeed(asked, "/first")
    yield* Effect.yieldNow
    yield* Deferred.succeed(read, undefined)
    expect(yield* Fiber.join(first)).toMatchObject({ folder: "/second" })
    // The current key belongs to /second, so asking for /first fails with `changed`.
    expect(yield* Effect.flip(workspaces.of("/first"))).toBe("changed")
  })
)
