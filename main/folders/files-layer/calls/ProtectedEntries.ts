import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"

/** Which path of an entry is protected. */
export type ProtectedSide = NonNullable<ChangeSetEntry["protectedSide"]>
export type ProtectedEntries = ReadonlyMap<ChangeSetEntry, ProtectedSide>
