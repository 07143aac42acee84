import { posix } from "node:path"
import type { NameFolding } from "#shared/desktop/files-layer/MountedRoot.ts"
import { foldName } from "../../mount-paths/index.ts"
import { isFolderReference, type PendingEntry } from "./PendingEntry.ts"

/**
 * A place with a pending entry, or on the way to one. A folder that moves takes the places below it along
 * as they are, however many there are.
 */
export interface PendingPlace {
  readonly name: string
  parent: PendingPlace | null
  entry: PendingEntry | null
  readonly children: Map<string, PendingPlace>
  spellings: Spellings | null
}

/** The names of a folder by what the disk takes for the same name. */
interface Spellings {
  readonly folding: NameFolding
  readonly names: Map<string, Set<string>>
}

export function createPlace(name: string): PendingPlace {
  return { name, parent: null, entry: null, children: new Map(), spellings: null }
}

export function namesIn(key: string): readonly string[] {
  return key === "/" ? [] : key.slice(1).split("/")
}

/** Both are clean already, and paths can be a thousand folders deep: nothing is normalized again. */
export function joinKey(folder: string, name: string): string {
  return folder === "/" ? `/${name}` : `${folder}/${name}`
}

export function findPlace(root: PendingPlace, key: string): PendingPlace | null {
  let place: PendingPlace | undefined = root
  for (const name of namesIn(key)) {
    place = place.children.get(name)
    if (place === undefined) return null
  }
  return place
}

export function makePlace(root: PendingPlace, key: string): PendingPlace {
  let place = root
  for (const name of namesIn(key)) {
    let child = place.children.get(name)
    if (child === undefined) {
      child = createPlace(name)
      putOn(place, child)
    }
    place = child
  }
  return place
}

export function putOn(parent: PendingPlace, child: PendingPlace): void {
  child.parent = parent
  parent.children.set(child.name, child)
  if (parent.spellings !== null) addSpelling(parent.spellings, child.name)
}

/** Takes the place out of the tree, with all below it. */
export function takeOff(place: PendingPlace): void {
  const { parent, name } = place
  if (parent === null) return
  place.parent = null
  parent.children.delete(name)
  if (parent.spellings !== null) {
    const { names, folding } = parent.spellings
    names.get(foldName(name, folding))?.delete(name)
  }
  prune(parent)
}

/** Forgets a place that leads to nothing, and those above it that then do. */
export function prune(place: PendingPlace): void {
  if (place.entry === null && place.children.size === 0) takeOff(place)
}

/** Null for a place that is in the tree no more. */
export function keyOf(place: PendingPlace, root: PendingPlace): string | null {
  const names: string[] = []
  let current = place
  while (current.parent !== null) {
    names.push(current.name)
    current = current.parent
  }
  return current === root ? `/${names.toReversed().join("/")}` : null
}

/** Where the content of a folder lies on disk. */
export function findDiskKey(root: PendingPlace, key: string): string {
  let diskKey = "/"
  let place: PendingPlace | undefined = root
  for (const name of namesIn(key)) {
    place = place?.children.get(name)
    const entry = place?.entry ?? null
    diskKey = isFolderReference(entry) ? entry.origin.key : joinKey(diskKey, name)
  }
  return diskKey
}

/** The nearest entry above that decides what stands at the key. A folder in its place doesn't. */
export function findCoveringAt(root: PendingPlace, key: string): PendingEntry | null {
  let covering: PendingEntry | null = null
  let place: PendingPlace | undefined = root
  for (const name of namesIn(posix.dirname(key))) {
    place = place.children.get(name)
    if (place === undefined) break
    const { entry } = place
    const isInPlace = entry?.kind === "folder" && entry.onDisk !== null
    if (entry !== null && !isInPlace) covering = entry
  }
  return covering
}

/** How pending entries are spelled that the disk takes for the same name. */
export function spellingsOf(
  place: PendingPlace,
  name: string,
  folding: NameFolding
): readonly string[] {
  if (place.spellings === null) {
    place.spellings = { folding, names: new Map() }
    for (const child of place.children.keys()) addSpelling(place.spellings, child)
  }
  return [...(place.spellings.names.get(foldName(name, folding)) ?? [])]
}

/** All entries at and below a place, which stands at `key`. */
export function* walkPlaces(
  start: PendingPlace,
  key: string
): Generator<readonly [key: string, entry: PendingEntry]> {
  const waiting = [{ place: start, key }]
  for (let next = waiting.pop(); next !== undefined; next = waiting.pop()) {
    if (next.place.entry !== null) yield [next.key, next.place.entry]
    for (const child of next.place.children.values()) {
      waiting.push({ place: child, key: joinKey(next.key, child.name) })
    }
  }
}

function addSpelling({ names, folding }: Spellings, name: string): void {
  const folded = foldName(name, folding)
  const known = names.get(folded)
  if (known === undefined) names.set(folded, new Set([name]))
  else known.add(name)
}
