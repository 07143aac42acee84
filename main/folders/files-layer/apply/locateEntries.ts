import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import { upwards } from "./upwards.ts"

/** Where an entry of the change set belongs in the folders as they were before the apply. */
export interface EntryPlace {
  /** What stands there, by its path from before. Nothing when the place is in a new folder. */
  readonly before?: string
  /** The nearest landing at or above the entry, by its path after the apply. */
  readonly inside?: string
}

interface LandedEntry {
  readonly kind: "moved_folder" | "moved_entry" | "new"
  /** Where it stood before. */
  readonly from?: string
}

/**
 * An entry's path is that of the end. What is removed to make room for a landing has the same one: it
 * stands before a moved folder in the change set, and what changes within that folder after it. Nothing else
 * that lands has anything in it to remove.
 */
export function locateEntries(changeSet: ChangeSet): ReadonlyMap<ChangeSetEntry, EntryPlace> {
  const landings = new Map<string, LandedEntry>()
  const places = new Map<ChangeSetEntry, EntryPlace>()
  for (const entry of changeSet.entries) {
    places.set(entry, locate(entry.path, traitsOf(entry).isRemoval))
    const landed = toLanded(entry)
    if (landed !== null) landings.set(entry.path, landed)
  }
  return places

  function locate(path: string, isRemoval: boolean): EntryPlace {
    if (landings.size === 0) return { before: path }
    for (const above of upwards(path)) {
      const landed = landings.get(above)
      if (landed === undefined || (isRemoval && landed.kind !== "moved_folder")) continue
      return landed.from === undefined
        ? { inside: above }
        : { inside: above, before: landed.from + path.slice(above.length) }
    }
    return { before: path }
  }
}

function toLanded(entry: ChangeSetEntry): LandedEntry | null {
  switch (entry.type) {
    case "moved":
      return { kind: entry.kind === "folder" ? "moved_folder" : "moved_entry", from: entry.from }
    case "copied":
    case "file_created":
    case "folder_created":
      return { kind: "new" }
    default:
      return null
  }
}
