import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** Values cross the port as text of the service's transformer, and only the receiver reads them. */
const Text = Schema.String

const QueryType = Schema.Literals(["query", "infinite"])

const syncedKey = {
  /** Of the procedure, such as "settings.get". */
  path: Schema.String,
  input: Text,
  type: QueryType
}
const SyncedKey = Schema.Struct(syncedKey)
/** One synced query: in every window, and in the copies that the main process keeps. */
export type SyncedKey = typeof SyncedKey.Type

/** An account's data belongs to one generation; what an older one left never counts again. */
const generation = Schema.Int
/** Milliseconds since 1970, by the clock of this machine. */
const time = Schema.Number

const procedureCall = { path: Schema.String, input: Text }

const FetchAnswer = Schema.Struct({
  data: Text,
  generation,
  /** When the main process had the data. */
  updatedAt: time
})
export type FetchAnswer = typeof FetchAnswer.Type

const QueryWrite = Schema.Struct({
  ...syncedKey,
  data: Text,
  /** The window that wrote, and how many writes it has sent. */
  writer: Schema.String,
  write: Schema.Int,
  /** In which the window's data was made. */
  generation
})
export type QueryWrite = typeof QueryWrite.Type

const PersistRequest = Schema.Struct({
  ...syncedKey,
  /** What the window holds. Without it the main process's own copy is stored. */
  snapshot: Schema.optionalKey(
    Schema.Struct({
      data: Text,
      generation,
      writer: Schema.String,
      /** `updatedAt` of the main process's value that the window's data began with. */
      basedOn: Schema.optionalKey(time)
    })
  )
})
export type PersistRequest = typeof PersistRequest.Type

const Cleared = Schema.Struct({ clearedAt: time, generation })

const SyncedData = Schema.Struct({
  data: Text,
  updatedAt: time,
  /** Number of the last write of the asking window that the value holds, or 0. */
  lastWrite: Schema.Int,
  generation
})
export type SyncedData = typeof SyncedData.Type

const SyncedValue = Schema.NullOr(Schema.Union([Cleared, SyncedData]))
/** What the main process knows of a query: nothing, that its data no longer counts, or the data. */
export type SyncedValue = typeof SyncedValue.Type

const RestoreKey = Schema.Struct({ path: Schema.Array(Schema.String), input: Text })
export type RestoreKey = typeof RestoreKey.Type

const RestoredEntry = Schema.Struct({ ...syncedKey, data: Text, updatedAt: time, generation })
export type RestoredEntry = typeof RestoredEntry.Type

const Invalidation = Schema.Struct({
  /** The procedure, or the area that holds it; empty for every synced query. */
  path: Schema.Array(Schema.String),
  /** What the query's input has to hold. */
  input: Schema.NullOr(Text),
  type: Schema.NullOr(QueryType),
  /** Means the one query of exactly this path, input and type, which is found without a search. */
  isExact: Schema.optionalKey(Schema.Boolean)
})
export type Invalidation = typeof Invalidation.Type

const InspectedQuery = Schema.Struct({
  ...syncedKey,
  value: SyncedValue,
  /** Whether a copy outlives the app's end. */
  stored: Schema.Boolean
})
export type InspectedQuery = typeof InspectedQuery.Type

/** The service refused or did not answer. */
export class QueryFailed extends Schema.TaggedError<QueryFailed>()("QueryFailed", {
  message: Schema.String,
  /** The service's own description of its error. */
  shape: Schema.NullOr(Text)
}) {}

/** The service's data, shared by all windows through the main process. */
export class QuerySyncRpcs extends RpcGroup.make(
  Rpc.make("querySync.fetch", {
    payload: procedureCall,
    success: FetchAnswer,
    error: QueryFailed
  }),
  Rpc.make("querySync.mutate", { payload: procedureCall, success: Text, error: QueryFailed }),
  /** Gives the number of the writer's last write that counts. */
  Rpc.make("querySync.write", { payload: QueryWrite, success: Schema.Int }),
  Rpc.make("querySync.restore", {
    payload: { keys: Schema.Array(RestoreKey) },
    success: Schema.Struct({ entries: Schema.Array(RestoredEntry) })
  }),
  Rpc.make("querySync.persist", { payload: PersistRequest }),
  Rpc.make("querySync.inspect", { success: Schema.Array(InspectedQuery) }),
  Rpc.make("querySync.invalidate", { payload: Invalidation }),
  Rpc.make("querySync.clear"),
  Rpc.make("querySync.invalidated", { success: Invalidation, stream: true }),
  Rpc.make("querySync.generation", { success: generation, stream: true }),
  Rpc.make("querySync.watch", {
    payload: { ...syncedKey, writer: Schema.String },
    success: SyncedValue,
    stream: true
  })
) {}
