import { Clock, Effect, FiberHandle, SubscriptionRef } from "effect"
import type { Invalidation, SyncedKey } from "#shared/desktop/query-sync/rpc.ts"
import { matchInvalidation } from "./matchInvalidation.ts"
import { makeStoredQueries, type StoredQuery } from "./StoredQueries.ts"

/** What the main process knows of one query. */
export interface QueryCopy {
  readonly value:
    | null
    | { readonly clearedAt: number }
    | { readonly data: string; readonly updatedAt: number }
  /** By window, the number of its last write that the value holds. */
  readonly writes: ReadonlyMap<string, number>
}

interface HeldCopy {
  readonly key: SyncedKey
  readonly copy: SubscriptionRef.SubscriptionRef<QueryCopy>
  holders: number
  /** How many changes of any query there had been with its last one. */
  lastChange: number
}

/** A query that changes often, as an answer does that still grows, is stored this often at most. */
const SAVE_DELAY = "500 millis"

/** The latest copy of each query: in memory while somebody watches it, and on disk soon afterwards. */
export const makeQueryCopies = Effect.gen(function* () {
  const stored = yield* makeStoredQueries("queries")
  const held = new Map<string, HeldCopy>()
  let unsaved = new Set<HeldCopy>()
  const saving = yield* FiberHandle.make()
  let changeCount = 0

  const hold = Effect.fnUntraced(function* (key: SyncedKey) {
    const id = idOf(key)
    if (!held.has(id)) {
      const row = yield* stored.read(key)
      const value = row && { data: row.data, updatedAt: row.updatedAt }
      const copy = yield* SubscriptionRef.make<QueryCopy>({ value, writes: new Map() })
      // Somebody else may have come first meanwhile.
      if (!held.has(id)) {
        held.set(id, { key, copy, holders: 0, lastChange: 0 })
      }
    }
    const entry = held.get(id)!
    entry.holders++
    return entry
  })
  const letGo = (entry: HeldCopy): void => {
    entry.holders--
    forgetIdle(entry)
  }
  const forgetIdle = (entry: HeldCopy): void => {
    if (entry.holders === 0 && !unsaved.has(entry)) held.delete(idOf(entry.key))
  }

  const save = Effect.suspend(() => {
    if (unsaved.size === 0) return Effect.void
    const entries = [...unsaved]
    // One that changes while the others are written is unsaved again.
    unsaved = new Set()
    const rows = entries.flatMap(({ key, copy }) => toStored(key, SubscriptionRef.getUnsafe(copy)))
    return Effect.andThen(
      stored.write(rows),
      Effect.sync(() => entries.forEach(forgetIdle))
    )
  })
  const saveSoon = FiberHandle.run(
    saving,
    Effect.repeat(Effect.delay(save, SAVE_DELAY), { while: () => unsaved.size > 0 }),
    { onlyIfMissing: true }
  )
  yield* Effect.addFinalizer(() => save)

  const change = Effect.fnUntraced(function* (
    entry: HeldCopy,
    data: string,
    writes = SubscriptionRef.getUnsafe(entry.copy).writes
  ) {
    const updatedAt = yield* timeAfter(SubscriptionRef.getUnsafe(entry.copy))
    yield* SubscriptionRef.set(entry.copy, { value: { data, updatedAt }, writes })
    unsaved.add(entry)
    entry.lastChange = ++changeCount
    yield* saveSoon
  })

  const findMeant = (invalidation: Invalidation): readonly HeldCopy[] => {
    const { path, type, input, isExact } = invalidation
    if (isExact && type && input !== null) {
      const entry = held.get(idOf({ path: path.join("."), type, input }))
      return entry ? [entry] : []
    }
    const isMeant = matchInvalidation(invalidation)
    return [...held.values()].filter(({ key }) => isMeant(key))
  }

  return {
    save,

    /** How far the copies are: what is asked now is older than every later change. */
    moment: (): number => changeCount,

    /** The copy and its changes, for as long as the scope is open. */
    watch: (key: SyncedKey) =>
      Effect.map(
        Effect.acquireRelease(hold(key), (entry) => Effect.sync(() => letGo(entry))),
        ({ copy }) => SubscriptionRef.changes(copy)
      ),

    read: (key: SyncedKey): Effect.Effect<StoredQuery | null> =>
      Effect.suspend(() => {
        const entry = held.get(idOf(key))
        const [current] = entry ? toStored(key, SubscriptionRef.getUnsafe(entry.copy)) : []
        return current ? Effect.succeed(current) : stored.read(key)
      }),

    /** Takes an answer, unless the query has changed since it was asked for. Gives what counts. */
    take: Effect.fnUntraced(function* (key: SyncedKey, data: string, askedAt: number) {
      const entry = yield* hold(key)
      if (entry.lastChange <= askedAt) yield* change(entry, data)
      const [current] = toStored(key, SubscriptionRef.getUnsafe(entry.copy))
      letGo(entry)
      return current
    }),

    /** Takes what a window made of the data. Gives the number of its last write that counts. */
    write: Effect.fnUntraced(function* (
      key: SyncedKey,
      data: string,
      writer: string,
      write: number
    ) {
      const entry = yield* hold(key)
      const { writes } = SubscriptionRef.getUnsafe(entry.copy)
      const lastWrite = Math.max(write, writes.get(writer) ?? 0)
      if (lastWrite === write) yield* change(entry, data, new Map(writes).set(writer, write))
      letGo(entry)
      return lastWrite
    }),

    /** What is on disk stays: an outdated copy is better than none where the service is out of reach. */
    markCleared: Effect.fnUntraced(function* (invalidation: Invalidation) {
      yield* save
      for (const { copy } of findMeant(invalidation)) {
        const clearedAt = yield* timeAfter(SubscriptionRef.getUnsafe(copy))
        yield* SubscriptionRef.update(copy, ({ writes }) => ({ value: { clearedAt }, writes }))
      }
    }),

    removeStored: stored.clear,

    inspect: Effect.gen(function* () {
      const storedKeys = yield* stored.keys
      const storedIds = new Set(storedKeys.map(idOf))
      const inMemory = Array.from(held, ([id, { key, copy }]) => ({
        key,
        copy: SubscriptionRef.getUnsafe(copy),
        stored: storedIds.has(id)
      }))
      const copy: QueryCopy = { value: null, writes: new Map() }
      const onDiskOnly = storedKeys.filter((key) => !held.has(idOf(key)))
      return [...inMemory, ...onDiskOnly.map((key) => ({ key, copy, stored: true }))]
    })
  }
})

const idOf = ({ path, type, input }: SyncedKey): string => `${path}\n${type}\n${input}`

const toStored = (key: SyncedKey, { value }: QueryCopy): readonly StoredQuery[] =>
  value && "data" in value ? [{ ...key, ...value }] : []

/** Windows compare the times, even when two changes come at once or the clock was set back. */
const timeAfter = ({ value }: QueryCopy): Effect.Effect<number> =>
  Effect.map(Clock.currentTimeMillis, (now) => {
    if (!value) return now
    return Math.max(now, ("data" in value ? value.updatedAt : value.clearedAt) + 1)
  })
