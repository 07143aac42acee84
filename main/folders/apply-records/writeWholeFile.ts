import { open, rename, rm } from "node:fs/promises"
import { dirname } from "node:path"

/** Whoever reads finds the old text or the new one, after a power cut and on a full disk, too. */
export async function writeWholeFile(path: string, text: string): Promise<void> {
  const unfinished = `${path}.writing`
  try {
    const file = await open(unfinished, "w", 0o600)
    try {
      await file.writeFile(text)
      await file.sync()
    } finally {
      await file.close()
    }
    await rename(unfinished, path)
  } catch (error) {
    await rm(unfinished, { force: true }).catch(() => {})
    throw error
  }
  await syncNames(dirname(path))
}

export async function syncNames(folder: string): Promise<void> {
  // Windows keeps the names of a folder by itself, and opens none.
  if (process.platform === "win32") return
  const handle = await open(folder, "r")
  try {
    await handle.sync()
  } finally {
    await handle.close()
  }
}
