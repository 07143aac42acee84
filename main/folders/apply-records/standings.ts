import { posix } from "node:path"
import type { Landing, LeftEntry } from "#shared/desktop/files-layer/ApplyRecords.ts"

/** What an apply, and later its undo, has left at a path. */
export interface Standing {
  readonly path: string
  readonly entry: LeftEntry | null
  /** A folder with nothing in it but what has a standing of its own. */
  readonly isMade: boolean
  /** The apply has brought it here, with all that it holds. */
  readonly isMoved: boolean
}

/** The entries that an apply and its undo have touched, as both have left them. */
export interface Standings {
  readonly land: (landing: Landing) => void
  /** Undefined for an entry that was never touched itself. */
  readonly at: (path: string) => LeftEntry | null | undefined
  readonly all: () => readonly Standing[]
}

interface Place {
  readonly entry?: LeftEntry | null
  readonly isMade: boolean
  readonly isMoved: boolean
  readonly inner: Map<string, Place>
}

/** A tree, so that a folder moves with all that it holds in one step. */
export function createStandings(): Standings {
  const top = newPlace()

  return {
    land({ path, from, entry, isMade }) {
      const known = find(from ?? path)
      const isKnown = entry !== null && known?.entry?.identity === entry.identity
      if (from !== undefined) put(from, { ...newPlace(), entry: null })
      put(path, {
        entry,
        // New permissions don't change what a folder is.
        isMade: isMade ?? (isKnown && known.isMade),
        isMoved: from !== undefined || (isKnown && known.isMoved),
        inner: (entry === null ? undefined : known?.inner) ?? new Map<string, Place>()
      })
    },
    at: (path) => find(path)?.entry,
    all: () => list(top, "/")
  }

  function find(path: string): Place | undefined {
    let place: Place | undefined = top
    for (const name of toNames(path)) place = place?.inner.get(name)
    return place
  }

  function put(path: string, place: Place) {
    let folder = top
    for (const name of toNames(posix.dirname(path))) {
      const inner = folder.inner.get(name) ?? newPlace()
      folder.inner.set(name, inner)
      folder = inner
    }
    folder.inner.set(posix.basename(path), place)
  }
}

function list(folder: Place, path: string): readonly Standing[] {
  const found: Standing[] = []
  const waiting = [{ place: folder, path }]
  for (const { place, path } of waiting) {
    const { entry, isMade, isMoved } = place
    if (entry !== undefined) found.push({ path, entry, isMade, isMoved })
    for (const [name, inner] of place.inner) {
      waiting.push({ place: inner, path: posix.join(path, name) })
    }
  }
  return found
}

function toNames(path: string): readonly string[] {
  return path.split("/").filter((name) => name !== "")
}

function newPlace(): Place {
  return { isMade: false, isMoved: false, inner: new Map() }
}
