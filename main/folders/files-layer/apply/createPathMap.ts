import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { upwards } from "./upwards.ts"

/** Where everything that this apply has moved stands now. */
export interface PathMap {
  /** From the path before the apply to the one of this moment. */
  readonly map: (path: string) => string
  readonly place: <Entry extends ChangeSetEntry>(entry: Entry) => Entry
  readonly record: (from: string, to: string) => void
}

export function createPathMap(): PathMap {
  const currentByFirst = new Map<string, string>()
  const firstByCurrent = new Map<string, string>()

  function map(path: string): string {
    for (const above of upwards(path)) {
      const current = currentByFirst.get(above)
      if (current !== undefined) return current + path.slice(above.length)
    }
    return path
  }

  return {
    map,
    place: (entry) => ({ ...entry, path: map(entry.path) }),
    record(from, to) {
      const first = firstByCurrent.get(from) ?? from
      currentByFirst.set(first, to)
      firstByCurrent.delete(from)
      firstByCurrent.set(to, first)
    }
  }
}
