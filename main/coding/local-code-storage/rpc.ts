/*
 * Answers the storage requests of the desktop app by passing them to the running code backend.
 * Requests that need the backend go through one helper, which starts it if necessary and turns
 * whatever fails into a single typed error. The low-disk alert works apart from that: it looks at
 * the disk by itself and never starts a backend. The event stream likewise only follows a backend
 * that others have started, and reads the figures anew when one comes back.
 */
import { Effect, Queue, Stream } from "effect"
import { statfs } from "node:fs/promises"
import {
  LocalCodeStorageRpcs,
  StorageUnavailable,
  type StorageEvent
} from "#shared/desktop/local-code-storage/rpc.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import { archiveStoredSessions, getCoding } from "../code-backend/index.ts"
import { followDisk } from "./followDisk.ts"
import { LocalCodeStorage, type MeasuredCoding } from "./LocalCodeStorage.ts"

const logger = getLogger("local-code-storage")

export const localCodeStorageRpcs = LocalCodeStorageRpcs.toLayer(
  Effect.gen(function* () {
    const { files, paths } = yield* DesktopApp
    const storage = new LocalCodeStorage({
      reveal: (path) => files.reveal(path),
      track: trackUnsafe
    })
    // The polling is forked into this layer's scope, so it ends when the layer is released.
    const { lowDisk, dismiss } = yield* followDisk(
      Effect.promise(async () => {
        if (!getCoding()?.host.activeRunningBackend) return null
        // A rejection inside Effect.promise would be a defect and end the polling loop for good.
        // As null, a failed reading is merely skipped until the next round.
        const disk = await statfs(paths.userData).catch(() => null)
        if (!disk) return null
        const { bavail, blocks, bsize } = disk
        // Counts the blocks open to ordinary users, not those reserved for the system. For
        // example, 1,000,000 blocks of 4096 bytes are 4.096e9 free, which is low on a disk of 1e12
        // bytes, where the limit is 5e9.
        return { freeBytes: bavail * bsize, totalBytes: blocks * bsize }
      })
    )
    return LocalCodeStorageRpcs.of({
      "localCodeStorage.read": () => ask((coding) => storage.read(coding)),
      "localCodeStorage.events": () => Subscription.events(storageEvents),
      "localCodeStorage.refresh": () => ask((coding) => coding.refresh()),
      "localCodeStorage.archive": (request) => ask((coding) => storage.archive(coding, request)),
      "localCodeStorage.deleteSessions": (request) =>
        ask((coding) => storage.deleteSessions(coding, request)),
      "localCodeStorage.cleanUp": (chosen) => ask((coding) => storage.cleanUp(coding, chosen)),
      "localCodeStorage.reveal": ({ entryId }) =>
        ask(async (coding) => {
          // The caller doesn't get this text: it is logged, and the answer is StorageUnavailable.
          if (!(await storage.reveal(coding, entryId))) throw new Error(`There is no ${entryId}`)
        }),
      "localCodeStorage.lowDisk": () => Subscription.fromValues(lowDisk),
      "localCodeStorage.dismissLowDisk": () => dismiss
    })
  })
)

const ask = <Answer>(
  question: (coding: MeasuredCoding & { refresh: () => Promise<void> }) => Promise<Answer>
) =>
  Effect.tryPromise({
    // Starting is awaited inside the try, so a backend that can't start fails in the same way as a
    // question that does.
    try: async () => question(await startCoding()),
    catch(error) {
      logger.warn("The storage of coding did not answer", { error })
      return new StorageUnavailable()
    }
  })

async function startCoding() {
  const coding = getCoding()
  await coding?.host.localCodeProvider.getOrStart()
  // Read only after the start has been awaited, as there may have been no running backend before
  // it.
  const running = coding?.host.activeRunningBackend
  if (!coding || !running) throw new Error("Nothing codes on this machine")
  const { retirement, storage, storageSwitch } = running
  return {
    isMeasured: () => storageSwitch.isStorageUsageEnabled(),
    read: () => storage.read(),
    refresh: () => storage.refresh(),
    measureAfterChange: (ids: readonly string[]) => storage.measureAfterChange(ids),
    archive: (ids: readonly string[]) => archiveStoredSessions(retirement, ids),
    deleteSessions: coding.deleteStored,
    removeLeftovers: storage.removeLeftovers.bind(storage)
  }
}

/** Follows the figures, whichever backend gives them. */
const storageEvents = Stream.callback<StorageEvent>((queue) => {
  const tell = (event: StorageEvent) => void Queue.offerUnsafe(queue, event)
  const follow = (): (() => void) => {
    const host = getCoding()?.host
    if (!host) return () => {}
    let isGone = false
    const stopFigures = host.followLocalStorage((update) => {
      // Remembered so that only a backend that follows a loss is read again below.
      isGone = update === null
      tell(update ? { type: "scan", update } : { type: "backendGone" })
    })
    const stopBackends = host.followRunningBackend((running) => {
      if (!running || !isGone) return
      // Reset before the read, so that another notice about the same backend doesn't cause a
      // second one.
      isGone = false
      running.storage.read().then(
        (usage) => tell({ type: "read", usage }),
        (error: unknown) => logger.info("The storage of coding is not known yet", { error })
      )
    })
    return () => {
      stopFigures()
      stopBackends()
    }
  }
  // Both followers are released together when the stream's scope closes.
  return Effect.acquireRelease(Effect.sync(follow), (stop) => Effect.sync(stop))
})
