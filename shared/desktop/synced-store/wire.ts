import { isRecord } from "../../helpers/values/isRecord.ts"

/** Values of one store by their scope. */
export type ScopeValues = Readonly<Record<string, unknown>>

export interface LocalSyncedStoreWireSnapshot {
  readonly key: string
  readonly scopes: ScopeValues
  /** Grows with every change, so that a late answer never hides what came after it. */
  readonly revision: number
}

export interface LocalSyncedStoreChange {
  readonly key: string
  readonly scope: string
  /** Without a value the stored one is removed. */
  readonly value?: unknown
}

// Read by hand: each page begins with this code, and a schema library would hold up its first paint
// by some milliseconds.
export const localSyncedStoreWireSnapshotSchema = {
  parse(input: unknown): LocalSyncedStoreWireSnapshot {
    if (!isRecord(input)) throw new TypeError("A store's state is a record")
    const { key, scopes, revision } = input
    if (typeof key !== "string" || !isRecord(scopes) || typeof revision !== "number") {
      throw new TypeError("A store's state has a key, scopes and a revision")
    }
    return { key, scopes, revision }
  }
}

export const localSyncedStoreWireSnapshotsSchema = {
  parse(input: unknown): readonly LocalSyncedStoreWireSnapshot[] {
    if (!Array.isArray(input)) throw new TypeError("The states of all stores are a list")
    return input.map((snapshot) => localSyncedStoreWireSnapshotSchema.parse(snapshot))
  }
}

export const localSyncedStoreChangeSchema = {
  parse(input: unknown): LocalSyncedStoreChange {
    if (!isRecord(input)) throw new TypeError("A change is a record")
    const { key, scope, value } = input
    if (typeof key !== "string" || typeof scope !== "string") {
      throw new TypeError("A change names a store and a scope")
    }
    return { key, scope, value }
  }
}

/** What a store holds after these changes. */
export function applyChanges(
  scopes: ScopeValues,
  changes: Iterable<LocalSyncedStoreChange>
): ScopeValues {
  const values = new Map(Object.entries(scopes))
  for (const { scope, value } of changes) {
    if (value === undefined) values.delete(scope)
    else values.set(scope, value)
  }
  return Object.fromEntries(values)
}
