import { readdir, stat } from "node:fs/promises"
import { join } from "node:path"

const { compare } = new Intl.Collator(undefined, { numeric: true })

/** Names of the folders inside, as people sort them. Hidden ones stay hidden. */
export async function readFolder(path: string): Promise<readonly string[]> {
  const entries = await readdir(path, { withFileTypes: true })
  const areFolders = await Promise.all(
    entries.map(async (entry) => {
      if (entry.name.startsWith(".")) return false
      // A link may lead to a folder.
      return entry.isSymbolicLink() ? isFolder(join(path, entry.name)) : entry.isDirectory()
    })
  )
  return entries
    .filter((_, index) => areFolders[index])
    .map(({ name }) => name)
    .toSorted(compare)
}

async function isFolder(path: string): Promise<boolean> {
  return stat(path).then(
    (found) => found.isDirectory(),
    () => false
  )
}
