import { closeSync, fsyncSync, openSync, renameSync, rmSync, writeFileSync } from "node:fs"
import { open, rename, rm } from "node:fs/promises"
import { dirname } from "node:path"
import { setTimeout as pause } from "node:timers/promises"

const RENAME_ATTEMPTS = 3

/** By path, where something is being written. */
const writings = new Map<string, Promise<void>>()

/**
 * Whoever reads finds the old content or the new one, after a power cut and on a full disk, too. What is written
 * to one path at the same time lands in the order of the calls. Only the user may read the file.
 */
export async function writeWholeFile(path: string, content: string | Uint8Array): Promise<void> {
  const writing = (writings.get(path) ?? Promise.resolve()).then(() => replace(path, content))
  const settled = writing.catch(() => {})
  writings.set(path, settled)
  try {
    await writing
  } finally {
    if (writings.get(path) === settled) writings.delete(path)
  }
}

/** The same for who can't wait, as right before the app ends. Nobody writes to the path in both ways. */
export function writeWholeFileSync(path: string, content: string | Uint8Array): void {
  const unfinished = toUnfinished(path)
  try {
    const file = openSync(unfinished, "w", 0o600)
    try {
      writeFileSync(file, content)
      fsyncSync(file)
    } finally {
      closeSync(file)
    }
    renameSync(unfinished, path)
  } catch (error) {
    tryRemoveUnfinished(path)
    throw error
  }
  syncNamesSync(dirname(path))
}

/** Removes what a killed writing has left beside the path. */
export const removeUnfinished = (path: string): void => rmSync(toUnfinished(path), { force: true })

/** Which files a folder has, and by which names. */
export async function syncNames(folder: string): Promise<void> {
  if (keepsNamesByItself) return
  const handle = await open(folder, "r")
  try {
    await handle.sync()
  } catch (error) {
    if (!NO_SUCH_SYNC.has(readCode(error))) throw error
  } finally {
    await handle.close()
  }
}

function syncNamesSync(folder: string): void {
  if (keepsNamesByItself) return
  const handle = openSync(folder, "r")
  try {
    fsyncSync(handle)
  } catch (error) {
    if (!NO_SUCH_SYNC.has(readCode(error))) throw error
  } finally {
    closeSync(handle)
  }
}

async function replace(path: string, content: string | Uint8Array): Promise<void> {
  const unfinished = toUnfinished(path)
  try {
    const file = await open(unfinished, "w", 0o600)
    try {
      await file.writeFile(content)
      await file.sync()
    } finally {
      await file.close()
    }
    await putInPlace(unfinished, path)
  } catch (error) {
    await rm(unfinished, { force: true }).catch(() => {})
    throw error
  }
  await syncNames(dirname(path))
}

/** Virus scanners and backups hold files for a moment. */
async function putInPlace(unfinished: string, path: string): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      await rename(unfinished, path)
      return
    } catch (error) {
      if (attempt === RENAME_ATTEMPTS || !HELD.has(readCode(error))) throw error
      await pause(attempt * 50)
    }
  }
}

function tryRemoveUnfinished(path: string): void {
  try {
    removeUnfinished(path)
  } catch {
    // Why the content is not there matters more.
  }
}

/** One name, so that the next writing takes the place of what a killed one has left. */
const toUnfinished = (path: string): string => `${path}.new`

/** Windows opens no folder. */
const keepsNamesByItself = process.platform === "win32"

const HELD: ReadonlySet<unknown> = new Set(["EACCES", "EBUSY", "EPERM"])

/** Of folders on some disks that are reached over a network, or through another program. */
const NO_SUCH_SYNC: ReadonlySet<unknown> = new Set(["EINVAL", "ENOTSUP"])

const readCode = (error: unknown): unknown => (error as NodeJS.ErrnoException).code
