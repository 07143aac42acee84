import { constants } from "node:fs"
import {
  access,
  chmod,
  copyFile,
  type FileHandle,
  link,
  lstat,
  lutimes,
  mkdir,
  open,
  readdir,
  readlink,
  rename,
  rmdir,
  symlink,
  unlink
} from "node:fs/promises"
import type { EntryTimes, SeenEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { rulesOf } from "../mount-paths/index.ts"
import { diskError, isMissing, readErrorCode, renameErrorPath } from "./diskErrors.ts"
import { createEntrance, type DiskEntrance } from "./enterFolder.ts"
import { type HandleStat, toHandleStat } from "./HandleStat.ts"
import { moveToFree, takeAside } from "./moveToFree.ts"

/**
 * The disk, without ever following a link: not at the end of a path and not on the way. While another
 * program swaps folders for links, an operation lands where its path says, or fails. Failures carry the
 * system's `code`, and name the path as it was given.
 */
export interface SafeDisk {
  /** Null when nothing stands there. */
  readonly lstat: (path: string) => Promise<HandleStat | null>
  readonly list: (path: string) => Promise<readonly string[]>
  /** The same with what each name stands for, which costs no look at each entry. */
  readonly listEntries: (path: string) => Promise<readonly ListedEntry[]>
  readonly readLink: (path: string) => Promise<string>
  /** Fails when names can't be added to the folder or taken from it. */
  readonly checkNamesWritable: (folder: string) => Promise<void>
  /** With `constants` of node:fs. A pipe never keeps anybody waiting. */
  readonly open: (path: string, flags: number, mode?: number) => Promise<FileHandle>
  /** For writing and reading. Fails with EEXIST when anything stands there. */
  readonly createFile: (path: string, mode: number) => Promise<FileHandle>
  readonly createFolder: (path: string, mode: number) => Promise<void>
  readonly createSymlink: (path: string, target: string) => Promise<void>
  /** A second name for a file. Fails with EEXIST when anything stands there. */
  readonly link: (from: string, to: string) => Promise<void>
  /** With its bytes and mode, shared with the old file where the volume can. Fails with EEXIST. */
  readonly copyFile: (from: string, to: string) => Promise<void>
  /** Replaces a file that stands at the new name. */
  readonly rename: (from: string, to: string) => Promise<void>
  /**
   * Replaces nothing, not even what was saved this instant: fails with EEXIST. The old name has to be one
   * that nobody else writes to, so take the entry aside first.
   */
  readonly moveToFree: (from: string, to: string) => Promise<void>
  /**
   * Gives the entry a name of our own, and only then looks whether it is the one that was seen. Another
   * goes back, and the answer is false; so it is when nothing stands there. Fails with EEXIST when the old
   * name was taken again at that very moment: then the other one stays aside.
   */
  readonly takeAside: (entry: {
    readonly path: string
    /** In a folder of the same volume. Nothing may stand there. */
    readonly aside: string
    readonly seen: SeenEntry
  }) => Promise<boolean>
  /** Anything but a folder. */
  readonly removeFile: (path: string) => Promise<void>
  /** An empty one. */
  readonly removeFolder: (path: string) => Promise<void>
  /** Permission bits. Fails with ELOOP for a link, which has none. */
  readonly setMode: (path: string, mode: number) => Promise<void>
  /** Of a link, its own. */
  readonly setTimes: (path: string, times: EntryTimes) => Promise<void>
  /** Until here it survives a power cut: a file's bytes, or the names in a folder. */
  readonly sync: (path: string) => Promise<void>
}

export interface ListedEntry {
  readonly name: string
  readonly isFile: boolean
  readonly isDirectory: boolean
  readonly isSymbolicLink: boolean
}

/** One for the whole process: most work stays in a few folders, which it holds for a moment. */
const entranceOfMachine = createEntrance()

export function createSafeDisk({
  toDisk = (path) => path,
  entrance = entranceOfMachine
}: {
  /** From the paths that its callers use to real ones of the disk, which have no link on the way. */
  readonly toDisk?: (path: string) => string
  readonly entrance?: DiskEntrance
} = {}): SafeDisk {
  const disk: SafeDisk = {
    async lstat(path) {
      try {
        return toHandleStat(await at(path, (place) => lstat(place, { bigint: true })))
      } catch (error) {
        if (isMissing(error)) return null
        throw error
      }
    },
    list: (path) => inside(path, (place) => readdir(place)),
    async listEntries(path) {
      const entries = await inside(path, (place) => readdir(place, { withFileTypes: true }))
      return entries.map((entry) => ({
        name: entry.name,
        isFile: entry.isFile(),
        isDirectory: entry.isDirectory(),
        isSymbolicLink: entry.isSymbolicLink()
      }))
    },
    readLink: (path) => at(path, (place) => readlink(place)),
    checkNamesWritable: (folder) =>
      inside(folder, (place) => access(place, constants.W_OK | constants.X_OK)),
    async open(path, flags, mode) {
      const opened: FileHandle[] = []
      // Windows has neither of the two flags, which then count as 0.
      const safeFlags = flags | constants.O_NOFOLLOW | constants.O_NONBLOCK
      try {
        return await at(path, async (place) => {
          const handle = await open(place, safeFlags, mode)
          opened.push(handle)
          return handle
        })
      } catch (error) {
        for (const handle of opened) await handle.close()
        throw error
      }
    },
    createFile: (path, mode) =>
      disk.open(path, constants.O_RDWR | constants.O_CREAT | constants.O_EXCL, mode),
    createFolder: (path, mode) =>
      at(path, async (place) => {
        await mkdir(place, { mode })
      }),
    createSymlink: (path, target) => at(path, (place) => symlink(target, place)),
    link: (from, to) => atBoth(from, to, link),
    copyFile: (from, to) =>
      atBoth(from, to, (source, target) =>
        pinned(source, (place) =>
          copyFile(place, target, constants.COPYFILE_EXCL | constants.COPYFILE_FICLONE)
        )
      ),
    rename: (from, to) => atBoth(from, to, rename),
    moveToFree: (from, to) => atBoth(from, to, moveToFree),
    takeAside: ({ path, aside, seen }) =>
      atBoth(path, aside, (place, asidePlace) => takeAside(place, asidePlace, seen)),
    removeFile: (path) => at(path, unlink),
    removeFolder: (path) => at(path, (place) => rmdir(place)),
    setMode: (path, mode) => at(path, (place) => pinned(place, (entry) => chmod(entry, mode))),
    setTimes: (path, { atimeMs, mtimeMs }) =>
      at(path, (place) => lutimes(place, atimeMs / 1000, mtimeMs / 1000)),
    async sync(path) {
      const stat = await disk.lstat(path)
      const handle = await openByAnyMode(disk, path, stat?.isDirectory !== true)
      if (handle === null) throw diskError("EACCES", "permission denied, fsync", path)
      try {
        await handle.sync()
      } catch (error) {
        const isUnknown = HAS_NO_FOLDER_SYNC.has(readErrorCode(error) ?? "")
        if (!(isUnknown && stat?.isDirectory === true)) throw error
      } finally {
        await handle.close()
      }
    }
  }
  return disk

  /** Runs with a path that leads to the named entry and nowhere else. */
  async function at<Value>(path: string, use: (place: string) => Promise<Value>): Promise<Value> {
    const diskPath = toWholePath(path)
    const rules = rulesOf(diskPath)
    return within(path, rules.dirname(diskPath), rules.basename(diskPath), use)
  }

  /** The same with a path that leads into a folder. */
  async function inside<Value>(
    folder: string,
    use: (place: string) => Promise<Value>
  ): Promise<Value> {
    return within(folder, toWholePath(folder), "", use)
  }

  function atBoth<Value>(
    from: string,
    to: string,
    use: (source: string, target: string) => Promise<Value>
  ): Promise<Value> {
    return at(from, (source) => at(to, (target) => use(source, target)))
  }

  async function within<Value>(
    path: string,
    diskFolder: string,
    name: string,
    use: (place: string) => Promise<Value>
  ): Promise<Value> {
    const folder = await entrance.enterFolder(diskFolder).catch((error: unknown) => {
      throw renameErrorPath(error, path)
    })
    const place = folder.at(name)
    let value: Value
    try {
      value = await use(place)
    } catch (error) {
      await folder.leave().catch(() => {})
      throw renameErrorPath(error, path, place)
    }
    await folder.leave()
    return value
  }

  async function pinned<Value>(
    place: string,
    use: (place: string) => Promise<Value>
  ): Promise<Value> {
    const entry = await entrance.pinEntry(place)
    let value: Value
    try {
      value = await use(entry.place)
    } catch (error) {
      await entry.release().catch(() => {})
      throw renameErrorPath(error, place, entry.place)
    }
    await entry.release()
    return value
  }

  function toWholePath(path: string): string {
    const diskPath = toDisk(path)
    return rulesOf(diskPath).resolve(diskPath)
  }
}

/** By paths of the disk. */
export const safeDisk: SafeDisk = createSafeDisk()

/**
 * A file that its owner may not read can still be opened, and so can one that Windows syncs only for
 * writers. Null when no way of opening is allowed.
 */
async function openByAnyMode(
  disk: Pick<SafeDisk, "open">,
  path: string,
  isFile: boolean
): Promise<FileHandle | null> {
  const isWindows = process.platform === "win32"
  const { O_RDONLY, O_WRONLY, O_RDWR } = constants
  const modes = isWindows ? [O_RDWR, O_RDONLY, O_WRONLY] : [O_RDONLY, O_WRONLY]
  for (const mode of isFile ? modes : [O_RDONLY]) {
    try {
      return await disk.open(path, mode)
    } catch (error) {
      const code = readErrorCode(error)
      if (code !== "EACCES" && !(isWindows && code === "EPERM")) throw error
    }
  }
  return null
}

/** What a volume answers that keeps the names of its folders by itself. */
const HAS_NO_FOLDER_SYNC = new Set(["EINVAL", "ENOTSUP", "EOPNOTSUPP", "EISDIR", "EPERM"])
