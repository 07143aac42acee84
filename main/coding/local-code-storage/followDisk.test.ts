import { it } from "@effect/vitest"
import { Effect, Stream } from "effect"
import { TestClock } from "effect/testing"
import { expect } from "vitest"
import type { DiskSpace } from "#shared/desktop/local-code-storage/rpc.ts"
import { followDisk } from "./followDisk.ts"

/** What was begun meanwhile has gone on as far as it can. */
const settle = Effect.promise(() => new Promise(setImmediate))

it.effect("warns once of a full disk, and again when it has had room meanwhile", () =>
  Effect.gen(function* () {
    const totalBytes = 500e9
    let freeBytes: number | null = null
    const { lowDisk, dismiss } = yield* followDisk(
      Effect.sync(() => (freeBytes === null ? null : { freeBytes, totalBytes }))
    )
    const told: (DiskSpace | null)[] = []
    yield* Effect.forkScoped(
      Stream.runForEach(lowDisk, (disk) => Effect.sync(() => void told.push(disk)))
    )
    for (const free of [null, 4e9, 3e9, "dismissed", 2e9, 90e9, 1e9] as const) {
      if (free === "dismissed") yield* dismiss
      else freeBytes = free
      yield* TestClock.adjust("2 minutes")
      yield* settle
    }
    const spaces = told.map((disk) => disk?.freeBytes ?? null)
    expect(spaces).toEqual([null, 4e9, null, null, 1e9])
  })
)
