import {
  applyChanges,
  createLocalSyncedStoreRuntime,
  type LocalSyncedStoreChange,
  type LocalSyncedStoreRuntime,
  type LocalSyncedStoreWireSnapshot,
  type ScopeValues
} from "#shared/desktop/synced-store/index.ts"
import { isEqual } from "#shared/helpers/state-patch/isEqual.ts"
import { getKey } from "#shared/helpers/state-patch/pointer.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../telemetry/index.ts"

const logger = getLogger("synced-store")

/** Where the values are kept between two starts. */
export interface ValuesFile {
  getSetting(key: string): unknown
  /** False when the disk did not take it; the file then tries again by itself. */
  setSetting(key: string, value: unknown): boolean
}

type StoreFollower = (snapshot: LocalSyncedStoreWireSnapshot, writer: unknown) => void

/** Changes come in bursts, and each write waits for the disk. */
const WRITE_DELAY_MS = 200

const noValues: ScopeValues = {}

/** The values that all windows share, by store and scope. The main process alone owns them. */
export class LocalSyncedStores {
  readonly getLocalSyncedStore: LocalSyncedStoreRuntime["getLocalSyncedStore"]
  readonly #file: ValuesFile
  readonly #stores = new Map<string, LocalSyncedStoreWireSnapshot>()
  readonly #followers = new Listeners<Parameters<StoreFollower>>(logFault)
  #revision = 0
  #writeTimer: NodeJS.Timeout | undefined

  constructor(file: ValuesFile) {
    this.#file = file
    const values = file.getSetting("values")
    for (const [key, scopes] of Object.entries(isRecord(values) ? values : {})) {
      if (isRecord(scopes)) this.#stores.set(key, { key, scopes, revision: 0 })
    }
    const runtime = createLocalSyncedStoreRuntime(() => ({
      getItem: (key) => ({ scopes: this.#snapshot(key).scopes, isHydrated: true }),
      setItem: (key, scope, value) => void this.change({ key, scope, value }),
      removeItem: (key, scope) => void this.change({ key, scope }),
      subscribe: (key, listener) =>
        this.follow((snapshot) => {
          if (snapshot.key === key) listener()
        })
    }))
    this.getLocalSyncedStore = runtime.getLocalSyncedStore
  }

  /** What each store holds. */
  snapshots(): LocalSyncedStoreWireSnapshot[] {
    return [...this.#stores.values()]
  }

  /** Gives what the store holds after the change. Followers hear who the writer was. */
  change(
    { key, scope, value }: LocalSyncedStoreChange,
    writer?: unknown
  ): LocalSyncedStoreWireSnapshot {
    const current = this.#snapshot(key)
    const stored = { key, scope, value: asStored(value) }
    if (isEqual(getKey(current.scopes, scope), stored.value)) return current
    const scopes = applyChanges(current.scopes, [stored])
    const next = { key, scopes, revision: ++this.#revision }
    this.#stores.set(key, next)
    this.#writeTimer ??= setTimeout(() => this.flushPendingWrites(), WRITE_DELAY_MS)
    this.#followers.tell(next, writer)
    return next
  }

  /** Hears what a store holds, after each change. Gives the function that ends it. */
  follow(follower: StoreFollower): () => void {
    return this.#followers.subscribe(follower)
  }

  /** Puts these values in place of all others. False, and nothing has changed, when it fails. */
  replaceLocalSyncedStoreValues(nextValues: Readonly<Record<string, ScopeValues>>): boolean {
    if (!this.#file.setSetting("values", nextValues)) {
      // What the file writes later has to be what the app shows.
      this.#write()
      logger.warn("Local synced store replacement failed")
      return false
    }
    for (const key of new Set([...this.#stores.keys(), ...Object.keys(nextValues)])) {
      const next = (getKey(nextValues, key) ?? noValues) as ScopeValues
      for (const scope of Object.keys({ ...this.#snapshot(key).scopes, ...next })) {
        this.change({ key, scope, value: getKey(next, scope) })
      }
    }
    return true
  }

  /** Writes at once what waits for its time. */
  flushPendingWrites(): void {
    if (!this.#writeTimer) return
    clearTimeout(this.#writeTimer)
    this.#writeTimer = undefined
    if (!this.#write()) logger.warn("write failed")
  }

  #write(): boolean {
    const filled = this.snapshots().filter(({ scopes }) => Object.keys(scopes).length > 0)
    const values = Object.fromEntries(filled.map(({ key, scopes }) => [key, scopes]))
    return this.#file.setSetting("values", values)
  }

  #snapshot(key: string): LocalSyncedStoreWireSnapshot {
    return this.#stores.get(key) ?? { key, scopes: noValues, revision: 0 }
  }
}

/** As it comes back from the file. Throws on what JSON cannot hold: one such value would spoil them all. */
function asStored(value: unknown): unknown {
  return value === undefined ? undefined : JSON.parse(JSON.stringify(value))
}
