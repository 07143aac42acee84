import { close, constants, fstatSync, open, readlinkSync } from "node:fs"
import { lstat } from "node:fs/promises"
import { posix } from "node:path"
import { promisify } from "node:util"
import { diskError, readErrorCode, renameErrorPath } from "./diskErrors.ts"
import type { EnteredFolder, PinnedEntry } from "./enterFolder.ts"

/** A handle that only stands for a place, and needs no right to read it. Node has no name for the flag. */
const O_PATH = 0o10000000
const FOLDER_FLAGS = O_PATH | constants.O_DIRECTORY | constants.O_NOFOLLOW

/** Most work stays in a few folders, and walking to each again costs more than the work. */
const MAX_HELD_FOLDERS = 64
/** Held folders keep a volume from being ejected. */
const RELEASE_AFTER_MS = 1000

interface HeldFolder {
  readonly handle: number
  /** Where the system says that it stands. Null for a path that is too long to be told. */
  readonly place: string | null
  userCount: number
  isKept: boolean
}

const openHandle = promisify(open)

/**
 * Opens each folder on the way from the handle of the one above, so that no link is ever followed, and
 * works on the last handle. A held folder is used again only while it still stands where it stood.
 */
export function createHandleEntrance(): (diskFolder: string) => Promise<EnteredFolder> {
  const held = new Map<string, HeldFolder>()
  let release: NodeJS.Timeout | null = null

  return async (diskFolder) => {
    const folder = await enter(diskFolder)
    return {
      at: (name) => `${handlePath(folder.handle)}/${name === "" ? "." : name}`,
      leave: async () => leave(folder)
    }
  }

  async function enter(diskFolder: string): Promise<HeldFolder> {
    const known = held.get(diskFolder)
    if (known !== undefined) {
      if (readPlace(known.handle) === known.place) {
        known.userCount++
        return known
      }
      forget(diskFolder, known)
    }
    const folder = await walk(diskFolder)
    if (folder.place !== null && !held.has(diskFolder)) keep(diskFolder, folder)
    return folder
  }

  async function walk(diskFolder: string): Promise<HeldFolder> {
    const name = posix.basename(diskFolder)
    if (name === "") return hold(await openHandle("/", FOLDER_FLAGS))
    const parent = await enter(posix.dirname(diskFolder))
    try {
      const place = `${handlePath(parent.handle)}/${name}`
      const handle = await openHandle(place, FOLDER_FLAGS).catch(async (error: unknown) => {
        throw await toWayError(error, place, diskFolder)
      })
      const folder = hold(handle)
      // The one above may have been moved elsewhere in between, and this one with it.
      if (folder.place !== null && posix.dirname(folder.place) !== parent.place) {
        leave(folder)
        throw diskError("ENOENT", "the folder was moved meanwhile", diskFolder)
      }
      return folder
    } finally {
      leave(parent)
    }
  }

  function keep(diskFolder: string, folder: HeldFolder) {
    const [oldest] = held
    if (held.size >= MAX_HELD_FOLDERS && oldest !== undefined) forget(...oldest)
    folder.isKept = true
    held.set(diskFolder, folder)
  }

  function forget(diskFolder: string, folder: HeldFolder) {
    held.delete(diskFolder)
    folder.isKept = false
    if (folder.userCount === 0) closeHandle(folder.handle)
  }

  function leave(folder: HeldFolder) {
    folder.userCount--
    if (folder.userCount > 0) return
    if (folder.isKept) release ??= setTimeout(releaseIdle, RELEASE_AFTER_MS).unref()
    else closeHandle(folder.handle)
  }

  function releaseIdle() {
    release = null
    for (const [diskFolder, folder] of held) {
      if (folder.userCount === 0) forget(diskFolder, folder)
    }
  }
}

/** The entry itself, wherever its name leads by now. */
export async function pinByHandle(place: string): Promise<PinnedEntry> {
  const handle = await openHandle(place, O_PATH | constants.O_NOFOLLOW)
  if (fstatSync(handle).isSymbolicLink()) {
    closeHandle(handle)
    throw diskError("ELOOP", "a symbolic link is not followed", place)
  }
  return { place: handlePath(handle), release: async () => closeHandle(handle) }
}

function hold(handle: number): HeldFolder {
  return { handle, place: readPlace(handle), userCount: 1, isKept: false }
}

function readPlace(handle: number): string | null {
  try {
    // Asks the system's memory only: a volume that hangs can't keep us here.
    return readlinkSync(handlePath(handle))
  } catch {
    return null
  }
}

function handlePath(handle: number): string {
  return `/proc/self/fd/${handle}`
}

function closeHandle(handle: number): void {
  close(handle, () => {})
}

/** The system says "not a directory" of a link, too, which is another matter for whoever asked. */
async function toWayError(failure: unknown, place: string, diskFolder: string): Promise<unknown> {
  const stats = readErrorCode(failure) === "ENOTDIR" ? await lstat(place).catch(() => null) : null
  // What is a folder again was a link a moment ago.
  return stats?.isSymbolicLink() === true || stats?.isDirectory() === true
    ? diskError("ELOOP", "a symbolic link is not followed", diskFolder)
    : renameErrorPath(failure, diskFolder, place)
}
