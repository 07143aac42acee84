import {
  Clock,
  Context,
  Effect,
  Layer,
  Predicate,
  PubSub,
  Schedule,
  Stream,
  SubscriptionRef
} from "effect"
import { isPageOfList } from "#shared/desktop/query-sync/isPageOfList.ts"
import type {
  FetchAnswer,
  InspectedQuery,
  Invalidation,
  PersistRequest,
  QueryWrite,
  RestoredEntry,
  RestoreKey,
  SyncedKey,
  SyncedValue
} from "#shared/desktop/query-sync/rpc.ts"
import { transformer } from "#shared/service/transformer.ts"
import { ServiceClient, type ApiError } from "../account/index.ts"
import { logRefreshFailure } from "./logRefreshFailure.ts"
import { makeQueryCopies } from "./QueryCopies.ts"
import { toSyncedValue } from "./toSyncedValue.ts"

/** The service's data, of which all windows and the main process share one copy. */
export class QuerySync extends Context.Service<
  QuerySync,
  {
    readonly fetch: (path: string, input: string) => Effect.Effect<FetchAnswer, ApiError>
    readonly mutate: (path: string, input: string) => Effect.Effect<string, ApiError>
    /** Takes what a window changed itself. Gives the number of its last write that counts. */
    readonly write: (write: QueryWrite) => Effect.Effect<number>
    readonly snapshot: (
      keys: readonly RestoreKey[]
    ) => Effect.Effect<{ readonly entries: readonly RestoredEntry[] }>
    /** Stores the current copy at once, or what a window has when that is newer. */
    readonly persist: (request: PersistRequest) => Effect.Effect<void>
    /** Stores at once whatever has changed lately: the app ends. */
    readonly save: Effect.Effect<void>
    readonly inspect: Effect.Effect<readonly InspectedQuery[]>
    readonly invalidate: (invalidation: Invalidation) => Effect.Effect<void>
    /** Forgets everything, as another account must not see it. */
    readonly clear: Effect.Effect<void>
    readonly invalidated: Stream.Stream<Invalidation>
    readonly generations: Stream.Stream<number>
    /**
     * A query's value and its changes. Windows name themselves, and ask the service when they need to.
     * For anybody else the value is kept current here, if it is no infinite query.
     */
    readonly watch: (key: SyncedKey, writer?: string) => Stream.Stream<SyncedValue>
  }
>()("query-sync/QuerySync") {
  static readonly layer = Layer.effect(
    QuerySync,
    Effect.gen(function* () {
      const service = yield* ServiceClient
      const copies = yield* makeQueryCopies
      const invalidations = yield* PubSub.unbounded<Invalidation>()
      const generation = yield* SubscriptionRef.make(0)
      const currentGeneration = (): number => SubscriptionRef.getUnsafe(generation)
      /** By procedure and input, the questions that wait for the service. */
      const running = new Map<string, RunningQuestion>()
      /** Grows with everything after which the service may answer differently. */
      let serviceChanges = 0

      /** What changed while the service answered may be missing in the answer. */
      const askUntilCurrent = Effect.fnUntraced(function* (path: string, question: unknown) {
        for (let tries = 1; ; tries++) {
          const [askedAfter, askedAt, askedIn] = [
            serviceChanges,
            copies.moment(),
            currentGeneration()
          ]
          const answer = yield* service.query(path, question)
          const isGoodEnough = askedAfter === serviceChanges || tries >= MAX_TRIES
          // What belongs to an earlier account is never good enough.
          if (isGoodEnough && askedIn === currentGeneration()) return { answer, askedAt, askedIn }
        }
      })

      const ask = Effect.fnUntraced(function* (path: string, input: string) {
        const question = transformer.parse(input)
        const { answer, askedAt, askedIn } = yield* askUntilCurrent(path, question)
        const data = transformer.stringify(answer)
        const key = { path, input, type: "query" } as const
        const copy = !isPageOfList(question) && (yield* copies.take(key, data, askedAt))
        const current = copy || { data, updatedAt: yield* Clock.currentTimeMillis }
        return { data: current.data, updatedAt: current.updatedAt, generation: askedIn }
      })

      /**
       * Who asks the same while the answer is on its way gets the same answer. One that hangs may never
       * come: it is asked for once more.
       */
      const fetch = Effect.fnUntraced(function* (path: string, input: string) {
        const id = `${path}\n${input}`
        const known = running.get(id)
        const now = yield* Clock.currentTimeMillis
        if (known && now - known.askedAt < HANGS_MS) return yield* known.answer
        const forget = Effect.sync(() => {
          if (running.get(id)?.askedAt === now) running.delete(id)
        })
        const answer = yield* Effect.cached(Effect.ensuring(ask(path, input), forget))
        running.set(id, { answer, askedAt: now })
        return yield* answer
      })

      const refresh = (key: SyncedKey) =>
        fetch(key.path, key.input).pipe(
          Effect.tapCause((cause) => logRefreshFailure(key, cause)),
          Effect.retry({ schedule: refreshAgain, while: ({ _tag }) => _tag === "ApiRequestError" }),
          Effect.ignore
        )

      const invalidate = Effect.fnUntraced(function* (invalidation: Invalidation) {
        serviceChanges++
        yield* copies.markCleared(invalidation)
        yield* PubSub.publish(invalidations, invalidation)
      })

      return QuerySync.of({
        fetch,

        mutate: (path, input) =>
          Effect.suspend(() => service.mutate(path, transformer.parse(input))).pipe(
            Effect.map((answer) => transformer.stringify(answer)),
            Effect.ensuring(Effect.sync(() => serviceChanges++))
          ),

        write: ({ data, writer, write, generation, ...key }) =>
          generation === currentGeneration()
            ? copies.write(key, data, writer, write)
            : Effect.succeed(0),

        snapshot: Effect.fnUntraced(function* (keys) {
          const found = yield* Effect.forEach(keys.flatMap(toSyncedKeys), copies.read)
          const generation = currentGeneration()
          return { entries: found.flatMap((entry) => (entry ? [{ ...entry, generation }] : [])) }
        }),

        persist: Effect.fnUntraced(function* ({ snapshot, ...key }) {
          if (snapshot?.generation === currentGeneration()) {
            const own = yield* copies.read(key)
            const isNewer = (snapshot.basedOn ?? 0) >= (own?.updatedAt ?? 0)
            if (isNewer) yield* copies.take(key, snapshot.data, copies.moment())
          }
          yield* copies.save
        }),

        save: copies.save,

        inspect: Effect.map(copies.inspect, (found) =>
          found.map(({ key, copy, stored }) => {
            const value = toSyncedValue({ ...copy, generation: currentGeneration() }, undefined)
            return { ...key, value, stored }
          })
        ),

        invalidate,

        clear: Effect.gen(function* () {
          yield* SubscriptionRef.update(generation, (number) => number + 1)
          yield* invalidate({ path: [], input: null, type: null })
          yield* copies.removeStored
        }),

        invalidated: Stream.fromPubSub(invalidations),
        generations: SubscriptionRef.changes(generation),

        watch: (key, writer) =>
          Stream.unwrap(
            Effect.gen(function* () {
              const changes = yield* copies.watch(key)
              if (writer === undefined && key.type === "query") {
                const cleared = Stream.filter(changes, ({ value }) =>
                  Predicate.hasProperty(value, "clearedAt")
                )
                const refreshes = Stream.runForEach(cleared, () => refresh(key))
                yield* Effect.forkScoped(Effect.andThen(refresh(key), refreshes))
              }
              const values = Stream.map(changes, (copy) =>
                toSyncedValue({ ...copy, generation: currentGeneration() }, writer)
              )
              // A page that stands still misses what would be outdated when it goes on.
              return Stream.buffer(values, { capacity: 1, strategy: "sliding" })
            })
          )
      })
    })
  )
}

interface RunningQuestion {
  readonly answer: Effect.Effect<FetchAnswer, ApiError>
  readonly askedAt: number
}

const HANGS_MS = 1000

/** After these an answer may lack a change; without a pause between two changes there were no end. */
const MAX_TRIES = 3

const refreshAgain = Schedule.min([Schedule.exponential("1 second"), Schedule.spaced("5 minutes")])

const toSyncedKeys = ({ path, input }: RestoreKey): readonly SyncedKey[] =>
  (["query", "infinite"] as const).map((type) => ({ path: path.join("."), input, type }))
