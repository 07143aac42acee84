import type { EntryTimes } from "#shared/desktop/files-layer/ChangeSet.ts"
import { type HandleStat, PERMISSION_BITS } from "../../disk-access/index.ts"

/** An entry as the call sees it. */
export interface ViewStat {
  readonly isFile: boolean
  readonly isDirectory: boolean
  readonly isSymbolicLink: boolean
  /** Type and permission bits. */
  readonly mode: number
  readonly size: number
  readonly mtime: Date
  /** Commands tell by it whether two paths lead to one file. */
  readonly identity: string
  readonly dev?: bigint
  readonly ino?: bigint
}

/** Asked of the disk once for an entry, however often the call makes this kind of change. */
export type ChangeKind = "content" | "removal" | "mode" | "times"

/** What the apply has to set, because the call did. */
export interface PendingMetadata {
  /** Permission bits. */
  readonly mode?: number
  readonly times?: EntryTimes
}

/** Where the content of a moved or copied entry comes from. */
export interface EntryOrigin {
  readonly type: "moved" | "copied"
  /** Its place on disk, which the call leaves as it is. */
  readonly key: string
  readonly onDisk: HandleStat
  /** Of a copied folder: the size of all files in it. */
  readonly treeBytes?: number
}

export interface PendingFile {
  readonly kind: "file"
  readonly stat: ViewStat
  /** The file that this one is on disk, in its place. Null for a new, moved or copied one. */
  readonly onDisk: HandleStat | null
  readonly checked: Set<ChangeKind>
  /** The whole content as last written. Null while the bytes on disk still lead. */
  readonly base: Uint8Array | null
  /** What follows, in order. */
  readonly appended: readonly Uint8Array[]
  readonly metadata: PendingMetadata
  readonly origin: EntryOrigin | null
  /** What stood here before it. */
  readonly replaced: GoneEntry | null
}

export interface PendingFolder {
  readonly kind: "folder"
  readonly stat: ViewStat
  /** The folder that this one is on disk, in its place: what it holds there shows through. */
  readonly onDisk: HandleStat | null
  readonly checked: Set<ChangeKind>
  readonly metadata: PendingMetadata
  readonly origin: EntryOrigin | null
  readonly replaced: GoneEntry | null
}

/** A pipe, a socket or a device that the call moves. */
export interface PendingSpecial {
  readonly kind: "special"
  readonly stat: ViewStat
  readonly checked: Set<ChangeKind>
  readonly origin: EntryOrigin
  readonly replaced: GoneEntry | null
}

export type HiddenEntry = readonly [path: string, entry: GoneEntry]

export interface RemovedEntry {
  readonly kind: "removed"
  readonly onDisk: HandleStat
  readonly checked: Set<ChangeKind>
  /** Of a folder: all that lay in it on disk, by the path from here ("/a/b.txt"). */
  readonly hidden?: readonly HiddenEntry[]
  readonly trashed?: { readonly innerFileCount: number }
}

export interface MovedAwayEntry {
  readonly kind: "moved_away"
  readonly onDisk: HandleStat
  readonly checked: Set<ChangeKind>
}

/** Still on disk, and no longer there for the call. */
export type GoneEntry = RemovedEntry | MovedAwayEntry
/** There for the call. */
export type PresentEntry = PendingFile | PendingFolder | PendingSpecial
export type PendingEntry = PresentEntry | GoneEntry

export function isGone(entry: PendingEntry | null): entry is GoneEntry {
  return entry?.kind === "removed" || entry?.kind === "moved_away"
}

/** A gone entry alone, and what is hidden below it. */
export function unfold(gone: GoneEntry): {
  readonly entry: GoneEntry
  readonly hidden: readonly HiddenEntry[]
} {
  if (gone.kind === "moved_away") return { entry: gone, hidden: [] }
  const { hidden = [], ...entry } = gone
  return { entry, hidden }
}

/** A gone entry at a path, as others are hidden below a folder. */
export function flatten(path: string, gone: GoneEntry): readonly HiddenEntry[] {
  const { entry, hidden } = unfold(gone)
  return [...hidden.map(([below, inner]) => [path + below, inner] as const), [path, entry]]
}

/** A moved or copied folder: it shows what its origin holds. */
export function isFolderReference(
  entry: PendingEntry | null
): entry is PendingFolder & { readonly origin: EntryOrigin } {
  return entry?.kind === "folder" && entry.origin !== null
}

/** A folder of the call's own: nothing of it is on disk. */
export function isMadeFolder(entry: PendingEntry | null): entry is PendingFolder {
  return entry?.kind === "folder" && entry.onDisk === null && entry.origin === null
}

let madeCount = 0
/** For what is on no disk yet. */
function makeIdentity(): string {
  return `new:${++madeCount}`
}

const FILE_TYPE = 0o100000
const FOLDER_TYPE = 0o040000

export function newFile(bytes: Uint8Array, permissions: number): PendingFile {
  return {
    kind: "file",
    stat: {
      isFile: true,
      isDirectory: false,
      isSymbolicLink: false,
      mode: FILE_TYPE | permissions,
      size: bytes.length,
      mtime: new Date(),
      identity: makeIdentity()
    },
    onDisk: null,
    checked: new Set(),
    base: bytes,
    appended: [],
    metadata: {},
    origin: null,
    replaced: null
  }
}

export function newFolder(permissions: number): PendingFolder {
  return {
    kind: "folder",
    stat: {
      isFile: false,
      isDirectory: true,
      isSymbolicLink: false,
      mode: FOLDER_TYPE | permissions,
      size: 0,
      mtime: new Date(),
      identity: makeIdentity()
    },
    onDisk: null,
    checked: new Set(),
    metadata: {},
    origin: null,
    replaced: null
  }
}

/** Stands for a file on disk, in its place and with its bytes. */
export function fileFromDisk(stat: HandleStat, checked: Set<ChangeKind>): PendingFile {
  return {
    kind: "file",
    stat,
    onDisk: stat,
    checked,
    base: null,
    appended: [],
    metadata: {},
    origin: null,
    replaced: null
  }
}

/** The same for a folder, which goes on showing what it holds. */
export function folderFromDisk(stat: HandleStat, checked: Set<ChangeKind>): PendingFolder {
  return { ...newFolder(0), stat, onDisk: stat, checked }
}

export function withBytes(entry: PendingFile, bytes: Uint8Array): PendingFile {
  return {
    ...entry,
    stat: { ...entry.stat, size: bytes.length, mtime: new Date() },
    base: bytes,
    appended: []
  }
}

export function append(entry: PendingFile, chunk: Uint8Array): PendingFile {
  const appended = [...entry.appended]
  let last = chunk
  // Like sizes are joined, so that a line appended a thousand times is neither a thousand chunks nor
  // copied a thousand times.
  for (let before = appended.at(-1); before !== undefined && before.length <= last.length;) {
    last = joinBytes([before, last])
    appended.pop()
    before = appended.at(-1)
  }
  return {
    ...entry,
    stat: { ...entry.stat, size: entry.stat.size + chunk.length, mtime: new Date() },
    appended: last.length === 0 ? appended : [...appended, last]
  }
}

export function joinBytes(chunks: readonly Uint8Array[]): Uint8Array {
  const [only] = chunks
  if (chunks.length === 1 && only !== undefined) return only
  const joined = new Uint8Array(chunks.reduce((length, chunk) => length + chunk.length, 0))
  let position = 0
  for (const chunk of chunks) {
    joined.set(chunk, position)
    position += chunk.length
  }
  return joined
}

/** The entry's own metadata, with these permission bits shown and set. */
export function withPermissions<Entry extends PendingFile | PendingFolder>(
  entry: Entry,
  permissions: number
): Entry {
  return { ...entry, stat: { ...entry.stat, mode: toMode(entry.stat, permissions) } }
}

/** The same type with other permission bits. */
export function toMode({ mode }: ViewStat, permissions: number): number {
  return (mode & ~PERMISSION_BITS) | (permissions & PERMISSION_BITS)
}

export function permissionsOf({ mode }: ViewStat): number {
  return mode & PERMISSION_BITS
}
