import type { AppServerPublicHistoryEntry } from "../replica/ReplicaState.ts"

export type Entry = AppServerPublicHistoryEntry
/** The entry of a type, such as `EntryOf<"message">`. */
export type EntryOf<Type extends Entry["type"]> = Extract<Entry, { readonly type: Type }>
