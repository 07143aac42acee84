import { posix } from "node:path"
import {
  type HandleStat,
  inBatches,
  type ListedEntry,
  readChunk,
  renameErrorPath
} from "../../disk-access/index.ts"
import type { PendingChanges } from "./createPendingChanges.ts"
import type { LayerDisk } from "./LayerDisk.ts"
import { fsError } from "./layerErrors.ts"
import {
  isFolderReference,
  isGone,
  joinBytes,
  type PresentEntry,
  type ViewStat
} from "./PendingEntry.ts"

/** What stands at a key for the call. */
export type Place =
  | { readonly type: "pending"; readonly entry: PresentEntry }
  | { readonly type: "disk"; readonly stat: HandleStat; readonly diskKey: string }
  /** It is still on disk, and the call has removed it or moved it away. */
  | { readonly type: "removed" }
  | { readonly type: "missing" }

export function statOf(place: Place): ViewStat | null {
  if (place.type === "pending") return place.entry.stat
  return place.type === "disk" ? place.stat : null
}

/** The folders on disk with the call's changes laid over them. */
export interface View {
  readonly locate: (key: string, operation: string) => Promise<Place>
  /**
   * Before a change: a file that the call has read is given as it was then, so that the apply finds out when
   * somebody has saved it since.
   */
  readonly locateAsRead: (key: string, operation: string) => Promise<Place>
  /** The same for many. */
  readonly locateAll: (keys: readonly string[], operation: string) => Promise<readonly Place[]>
  /** What a folder holds. */
  readonly list: (key: string) => Promise<readonly ListedEntry[]>
  /** Nothing for what is no folder. */
  readonly listNames: (key: string) => Promise<readonly string[]>
  /** The key where a folder's content lies on disk. Null when nothing of it does. */
  readonly contentKeyOf: (key: string) => string | null
  /** Whether a folder shows the content of another one. */
  readonly isCopy: (key: string) => boolean
  /** The whole content of a file. */
  readonly readBytes: (key: string, place: Place) => Promise<Uint8Array>
  /** A part of it, from one position up to another. Less at the file's end. */
  readonly readPart: (key: string, place: Place, part: FilePart) => Promise<Uint8Array>
}

export interface FilePart {
  readonly start: number
  readonly end: number
}

/** Short enough that nobody can tell: an older look only makes the apply more careful. */
const LOOKUP_LASTS_MS = 20

export function createView(
  disk: Pick<LayerDisk, "lstat" | "list" | "readFile" | "openFile">,
  pending: PendingChanges
): View {
  /** By disk key. */
  const firstReads = new Map<string, HandleStat>()
  /** Commands look at a file right before they read it. */
  let lastLookup: (Extract<Place, { type: "disk" }> & { readonly until: number }) | null = null

  async function readContent(
    key: string,
    place: Place,
    readDisk: (diskKey: string) => Promise<Uint8Array>
  ): Promise<readonly Uint8Array[]> {
    const stat = statOf(place)
    if (stat === null) throw fsError("ENOENT", "open", key)
    if (stat.isDirectory) throw fsError("EISDIR", "open", key)
    if (place.type === "disk") {
      const bytes = await readAs(key, place.diskKey, readDisk)
      if (!firstReads.has(place.diskKey)) firstReads.set(place.diskKey, place.stat)
      return [bytes]
    }
    const entry = place.type === "pending" ? place.entry : null
    if (entry?.kind !== "file") throw fsError("EINVAL", "open", key)
    const { base, appended, origin } = entry
    const diskKey = origin?.key ?? pending.diskPathOf(key)
    return [base ?? (await readAs(key, diskKey, readDisk)), ...appended]
  }

  const view: View = {
    async locate(key, operation) {
      const own = pending.at(key)
      if (own !== null) return isGone(own) ? { type: "removed" } : { type: "pending", entry: own }
      if (!pending.isLeftToDisk(key, operation)) return { type: "missing" }
      const diskKey = pending.diskPathOf(key)
      if (lastLookup?.diskKey === diskKey && performance.now() < lastLookup.until) return lastLookup
      const stat = await disk.lstat(diskKey)
      if (stat === null) return { type: "missing" }
      lastLookup = { type: "disk", stat, diskKey, until: performance.now() + LOOKUP_LASTS_MS }
      return lastLookup
    },

    async locateAsRead(key, operation) {
      const place = await view.locate(key, operation)
      if (place.type !== "disk") return place
      return { ...place, stat: firstReads.get(place.diskKey) ?? place.stat }
    },

    async locateAll(keys, operation) {
      const places: Place[] = []
      for (const some of inBatches(keys)) {
        places.push(...(await Promise.all(some.map((key) => view.locateAsRead(key, operation)))))
      }
      return places
    },

    async list(key) {
      const contentKey = view.contentKeyOf(key)
      const onDisk = contentKey === null ? [] : await readAs(key, contentKey, disk.list)
      const names = pending.namesUnder(key)
      if (names.length === 0) return onDisk
      const listed = new Map(onDisk.map((entry) => [entry.name, entry]))
      for (const name of names) {
        const entry = pending.at(posix.join(key, name))
        if (entry === null) continue
        if (isGone(entry)) listed.delete(name)
        else listed.set(name, { name, ...toKindFlags(entry.stat) })
      }
      return [...listed.values()]
    },

    async listNames(key) {
      const stat = statOf(await view.locate(key, "scandir"))
      return stat?.isDirectory === true ? (await view.list(key)).map(({ name }) => name) : []
    },

    contentKeyOf(key) {
      const own = pending.at(key)
      if (isFolderReference(own)) return own.origin.key
      if (own?.kind === "folder" && own.onDisk === null) return null
      return pending.diskPathOf(key)
    },

    isCopy(key) {
      const own = pending.at(key)
      return isFolderReference(own) && own.origin.type === "copied"
    },

    readBytes: async (key, place) => joinBytes(await readContent(key, place, disk.readFile)),

    async readPart(key, place, { start, end }) {
      const entry = place.type === "pending" && place.entry.kind === "file" ? place.entry : null
      const appendedSize = entry?.appended.reduce((sum, { length }) => sum + length, 0) ?? 0
      // Up to here the bytes are those of the disk, or written as a whole.
      const leading = (statOf(place)?.size ?? 0) - appendedSize
      const [first, ...appended] = await readContent(key, place, (diskKey) =>
        readDiskPart(disk, diskKey, { start, end: Math.min(end, leading) })
      )
      if (first === undefined) return new Uint8Array()
      const isWhole = entry?.base != null
      const tail = joinBytes(appended)
      return joinBytes([
        isWhole ? first.subarray(start, end) : first,
        tail.subarray(Math.max(start - leading, 0), Math.max(end - leading, 0))
      ])
    }
  }
  return view
}

async function readDiskPart(
  disk: Pick<LayerDisk, "openFile">,
  diskKey: string,
  { start, end }: FilePart
): Promise<Uint8Array> {
  await using handle = await disk.openFile(diskKey)
  const bytes = Buffer.allocUnsafeSlow(Math.max(end - start, 0))
  return bytes.subarray(0, await readChunk(handle, bytes, start))
}

/** The disk names a failure's path as its own, which the call may have moved. */
async function readAs<Value>(
  key: string,
  diskKey: string,
  read: (path: string) => Promise<Value>
): Promise<Value> {
  try {
    return await read(diskKey)
  } catch (error) {
    throw renameErrorPath(error, key, diskKey)
  }
}

/** Visits all that lies in a folder, until `visit` answers false. No link is followed. */
export async function walkView({
  key,
  operation,
  lookups,
  listNames,
  signal,
  visit
}: {
  readonly key: string
  readonly operation: string
  readonly lookups: Pick<View, "locate">
  readonly listNames: (folder: string) => Promise<readonly string[]>
  readonly signal: AbortSignal
  readonly visit: (entry: { readonly key: string; readonly place: Place }) => boolean
}): Promise<void> {
  const folders = [key]
  for (let folder = folders.pop(); folder !== undefined; folder = folders.pop()) {
    const children = (await listNames(folder)).map((name) => posix.join(folder, name))
    for (const some of inBatches(children)) {
      const places = await Promise.all(some.map((child) => lookups.locate(child, operation)))
      for (const [index, child] of some.entries()) {
        if (signal.aborted) throw fsError("ECANCELED", operation, key)
        const place = places[index] as Place
        if (!visit({ key: child, place })) return
        if (statOf(place)?.isDirectory === true) folders.push(child)
      }
    }
  }
}

function toKindFlags({ isFile, isDirectory, isSymbolicLink }: ViewStat) {
  return { isFile, isDirectory, isSymbolicLink }
}
