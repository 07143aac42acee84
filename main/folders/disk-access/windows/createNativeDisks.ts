/*
 * Serves a Windows drive as a small file system below a mount prefix such as "/C". A requested
 * path is normalised and split into names, then either walked by handle from the drive's cached
 * root or, for `lstat` and `canonicalPath`, turned into a disk path for Node. What is read by
 * handle passes `checkRead` first, within the same walk. Failures go through `told`, which puts
 * mount paths into their messages. The cached roots belong to the session until `close`; after it,
 * calls that walk by handle fail with EBADF.
 */
import { lstat } from "node:fs/promises"
import { posix, win32 } from "node:path"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { isWindowsVirtualPath } from "#shared/helpers/local-folders/index.ts"
import { codedError } from "../diskErrors.ts"
import { type HandleStat, toHandleStat } from "../HandleStat.ts"
import type { ListedEntry } from "../SafeDisk.ts"
import type { NativeAddon, NativeDirectory, NativeListedEntry } from "./NativeAddon.ts"
import { type NativeEntryFacts, withWindowsNativeEntry } from "./nativeWalks.ts"
import { toWindowsHandleStat } from "./windowsMetadata.ts"

/** What may be read, judged by the names on disk. Throws otherwise. */
export interface WindowsReadAccess {
  /**
   * The path comes as it was asked for, the names as they are stored: "/C/docs" arrives with
   * ["Docs"]. A rule has to compare the names, or another casing would get past it.
   */
  readonly checkRead: (filePath: string, facts: Pick<NativeEntryFacts, "storedNames">) => void
}

/** A drive below its mount prefix, such as "/C": by handles where the addon can, and checked elsewhere. */
export interface WindowsDriveFileSystem {
  readonly diskRoot: string
  readonly mountPrefix: string
  /** The path of the disk. Fails when the entry is a link. */
  readonly canonicalPath: (filePath: string) => Promise<string>
  /** As the system's own call sees the entry. */
  readonly lstat: (filePath: string) => Promise<HandleStat>
  /** As its handle tells. Null when nothing stands there. */
  readonly readStat: (filePath: string) => Promise<HandleStat | null>
  readonly readdir: (filePath: string) => Promise<readonly ListedEntry[]>
  /** A folder of any size, until `visit` answers false. */
  readonly streamListing: (
    filePath: string,
    visit: (entry: ListedEntry) => boolean
  ) => Promise<void>
}

export interface NativeDisks {
  /**
   * The root is shared by all users of the drive and stays owned by the session, so callers must
   * not close it.
   */
  readonly rootFor: (drive: string) => NativeDirectory
  readonly disk: (drive: string, access: WindowsReadAccess) => WindowsDriveFileSystem
  readonly close: () => void
}

export function createNativeDisks(
  { Directory }: Pick<NativeAddon, "Directory">,
  /** Of one folder that is read at once. */
  { maxEntries }: { readonly maxEntries: number }
): NativeDisks {
  // Keyed by the drive exactly as given, so "c" and "C" would open two roots.
  const roots = new Map<string, NativeDirectory>()
  let isOpen = true

  function rootFor(drive: string): NativeDirectory {
    // `close` empties the map, so without this test a late call would open a new root that nobody
    // closes.
    if (!isOpen) throw codedError("EBADF", "Windows filesystem session is closed")
    let root = roots.get(drive)
    if (root === undefined) {
      root = Directory.openDrive(drive)
      roots.set(drive, root)
    }
    return root
  }

  return {
    rootFor,
    // The root goes in as a function: making a disk opens nothing yet, and a disk that outlives
    // the session gets EBADF instead of a closed root.
    disk: (drive, access) =>
      createDriveFileSystem({ drive, access, maxEntries, root: () => rootFor(drive) }),
    close() {
      isOpen = false
      for (const root of roots.values()) root.close()
      roots.clear()
    }
  }
}

function createDriveFileSystem({
  drive,
  access,
  maxEntries,
  root
}: {
  readonly drive: string
  readonly access: WindowsReadAccess
  readonly maxEntries: number
  readonly root: () => NativeDirectory
}): WindowsDriveFileSystem {
  // Drive "C" gives "C:\" here and "/C" as the prefix.
  const diskRoot = `${drive}:\\`
  const mountPrefix = `/${drive}`

  // Resolving from "/" folds the dots first: "/C/Docs/../Other" gives ["Other"], and "/C" gives an
  // empty list. A path of another prefix, such as "/D/x", comes out as "../D/x" and has to pass
  // the same check.
  function namesOf(filePath: string): readonly string[] {
    const way = posix.relative(mountPrefix, posix.resolve("/", filePath))
    if (way !== "" && !isWindowsVirtualPath(way)) {
      throw codedError("EINVAL", `Windows can't hold the path '${filePath}'`)
    }
    // The drive's root needs its own case, since splitting an empty string gives one empty name.
    return way === "" ? [] : way.split("/")
  }
  const toDisk = (filePath: string) => win32.join(diskRoot, ...namesOf(filePath))

  /** Failures name paths of the drive, and the assistant knows those of the mount. */
  async function told<Value>(run: () => Promise<Value>): Promise<Value> {
    try {
      return await run()
    } catch (error) {
      // The message is changed in place, so the same error travels on with its code and cause.
      if (error instanceof Error) error.message = toMountMessage(error.message, drive)
      throw error
    }
  }

  function visitEntry<Value>(filePath: string, visit: (facts: NativeEntryFacts) => Value) {
    return withWindowsNativeEntry(root(), namesOf(filePath), (facts) => {
      // A throw here ends the walk before `visit` has seen the entry. The names judged are those
      // of the very entry that `visit` then reads.
      access.checkRead(filePath, facts)
      return visit(facts)
    })
  }

  // A name that leads nowhere, be it the last one or one on the way, becomes ENOENT here, where
  // `readStat` answers null.
  async function visitFolder<Value>(filePath: string, visit: (facts: NativeEntryFacts) => Value) {
    const found = await visitEntry(filePath, visit)
    if (found.type === "found") return found.value
    throw codedError("ENOENT", `no such file or directory, scandir '${toDrivePath(filePath)}'`)
  }

  // Leaves the drive out: "/C/Docs/a.txt" becomes "/Docs/a.txt", the form that `toMountMessage`
  // completes.
  const toDrivePath = (filePath: string) => `/${namesOf(filePath).join("/")}`
  // Bigint figures keep file ids beyond 2^53 exact.
  const statEntry = async (filePath: string) =>
    toHandleStat(await lstat(toDisk(filePath), { bigint: true }))

  return {
    diskRoot,
    mountPrefix,
    // `lstat` describes a link in the last place instead of its target, which is how it can be
    // refused here. The path that comes back has the names as asked, not as stored.
    canonicalPath: (filePath) =>
      told(async () => {
        const { isSymbolicLink } = await statEntry(filePath)
        if (!isSymbolicLink) return toDisk(filePath)
        const path = toDrivePath(filePath)
        throw codedError("EACCES", `cannot follow a symbolic link, '${path}'`)
      }),
    lstat: (filePath) => told(() => statEntry(filePath)),
    readStat: (filePath) =>
      told(async () => {
        const found = await visitEntry(filePath, ({ metadata }) => toWindowsHandleStat(metadata))
        return found.type === "found" ? found.value : null
      }),
    readdir: (filePath) =>
      told(() =>
        visitFolder(filePath, (facts) => facts.readEntries(maxEntries).map(toListedEntry))
      ),
    // `visit` runs while the folder is open. An error that it throws ends the listing and leaves
    // through `told` too.
    streamListing: (filePath, visit) =>
      told(() =>
        visitFolder(filePath, (facts) => facts.withListing((entry) => visit(toListedEntry(entry))))
      )
  }
}

/**
 * A kind beyond these three would leave every flag false.
 */
function toListedEntry({ name, kind }: NativeListedEntry): ListedEntry {
  return {
    name,
    isFile: kind === "File",
    isDirectory: kind === "Directory",
    isSymbolicLink: kind === "Link"
  }
}

/**
 * Only quoted text with a leading slash is taken for a path. For drive "C", '/Docs' gets the mount
 * path and "/C" put before it, while '/' becomes just the mount path with "/C", without a slash at
 * the end.
 */
function toMountMessage(message: string, drive: string): string {
  return message.replaceAll(/'(\/[^']*)'/g, (_match, path: string) =>
    path === "/" ? `'${LOCAL_MOUNT_PATH}/${drive}'` : `'${LOCAL_MOUNT_PATH}/${drive}${path}'`
  )
}
