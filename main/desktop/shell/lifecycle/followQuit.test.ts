/*
 * Checks that will-quit writes the settings and the query copies before it disposes a runtime that
 * never finishes ending.
 */
import { Effect, Layer, ManagedRuntime } from "effect"
import { EventEmitter } from "node:events"
import { expect, it } from "vitest"
import { QuerySync } from "../../../service/query-sync/index.ts"
import { followQuit, type QuitParts } from "./followQuit.ts"

it("stores what was read last before it waits for anything that takes a while to end", async () => {
  const done: string[] = []
  const slow = Layer.effectDiscard(Effect.addFinalizer(() => Effect.never))
  const querySync = Layer.mock(QuerySync, { save: Effect.sync(() => void done.push("saved")) })
  const runtime = ManagedRuntime.make(Layer.provideMerge(slow, querySync))
  // Builds the services up front: without a cached context the quit steps would be skipped and
  // "saved" would be missing.
  await runtime.context()
  const app = new EventEmitter()
  const settings = { flushPendingWrites: () => void done.push("settings") }
  followQuit({ app, settings, runtime, guards: [] } as unknown as QuitParts)
  app.emit("will-quit")
  // No await comes before this, so both writes must have happened within the emit itself.
  expect(done).toEqual(["settings", "saved"])
})
