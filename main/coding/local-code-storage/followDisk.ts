import { Effect, Stream, SubscriptionRef } from "effect"
import type { DiskSpace } from "#shared/desktop/local-code-storage/rpc.ts"
import { checkDisk, type LowDiskAlert } from "./checkDisk.ts"

const INTERVAL = "2 minutes"
/** A worktree of a large project takes a few gigabytes. On a small disk, a part of it has to do. */
const LOW_BYTES = 5e9
const LOW_PART = 0.05

export const isDiskLow = ({ freeBytes, totalBytes }: DiskSpace): boolean =>
  freeBytes < Math.min(LOW_BYTES, LOW_PART * totalBytes)

/**
 * Watches the disk that coding works on. `readDisk` gives null while nobody codes here, and then nothing
 * changes.
 */
export const followDisk = Effect.fnUntraced(function* (readDisk: Effect.Effect<DiskSpace | null>) {
  const alert = yield* SubscriptionRef.make<LowDiskAlert>({
    state: "armed",
    freeBytes: 0,
    totalBytes: 0
  })
  const check = Effect.gen(function* () {
    const disk = yield* readDisk
    if (!disk) return
    yield* SubscriptionRef.update(
      alert,
      (known) => checkDisk(known, { ...disk, isLow: isDiskLow(disk) }).alert
    )
  })
  yield* Effect.forkScoped(Effect.forever(Effect.andThen(check, Effect.sleep(INTERVAL))))
  return {
    /** Null while there is nothing to tell. Told once for each time that the disk runs low. */
    lowDisk: SubscriptionRef.changes(alert).pipe(
      Stream.changesWith((one, other) => one.state === other.state),
      Stream.map(({ state, freeBytes, totalBytes }) =>
        state === "showing" ? { freeBytes, totalBytes } : null
      )
    ),
    dismiss: SubscriptionRef.update(alert, (known): LowDiskAlert =>
      known.state === "showing" ? { ...known, state: "dismissed" } : known
    )
  }
})
