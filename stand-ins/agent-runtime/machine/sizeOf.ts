import { lstat, opendir } from "node:fs/promises"
import { join } from "node:path"

/** Bytes of all files below a folder. Links count as themselves, and what is gone meanwhile as nothing. */
export async function sizeOf(folder: string): Promise<number> {
  let size = 0
  const folders = [folder]
  for (const current of folders) {
    try {
      for await (const entry of await opendir(current)) {
        const path = join(current, entry.name)
        if (entry.isDirectory()) folders.push(path)
        else size += (await lstat(path)).size
      }
    } catch {
      // Gone, or not for us to read.
    }
  }
  return size
}
