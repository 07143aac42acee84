/*
 * Turns a directory into a window of text lines, in the same shape as a window of a file.
 * listFolderDirectory collects the entries, and readDirectoryWindow sorts them, cuts out the
 * requested part and says where to read on.
 */
import { posix } from "node:path"
import { ToolRefusalError } from "../calls/toolErrors.ts"
import type { FolderFileSystem } from "../text/FolderFiles.ts"
import { pastEndMessage } from "./pastEndMessage.ts"
import type { ReadWindow } from "./readFileWindow.ts"

const MAX_DIRECTORY_ENTRIES = 1000

export interface FolderEntry {
  readonly name: string
  readonly isDirectory: boolean
}

export function readDirectoryWindow({
  entries,
  limit,
  offset,
  path
}: {
  readonly entries: readonly FolderEntry[]
  readonly limit?: number | null | undefined
  readonly offset: number
  readonly path: string
}): ReadWindow {
  // Sorted after formatting and by code units, so the order is the same for each window and
  // next_offset stays meaningful while the directory doesn't change.
  const lines = entries.map(toListingLine).toSorted()
  // Offset 0 is let through even for an empty directory, which gives an empty listing and no
  // refusal.
  if (offset > 0 && offset >= lines.length) {
    throw new ToolRefusalError(pastEndMessage({ kind: "directory", lines: lines.length, offset }))
  }
  // A larger limit is lowered silently: with 2500 entries, a limit of 5000 returns 1000 and a
  // next_offset of 1000.
  const count = Math.min(limit ?? MAX_DIRECTORY_ENTRIES, MAX_DIRECTORY_ENTRIES)
  const selected = lines.slice(offset, offset + count)
  const content = selected.join("")
  const next = offset + selected.length
  return {
    path,
    content,
    file_size_bytes: Buffer.byteLength(lines.join("")),
    returned_bytes: Buffer.byteLength(content),
    offset,
    lines_read: selected.length,
    was_truncated: next < lines.length,
    total_lines: lines.length,
    next_offset: next < lines.length ? next : null
  }
}

export async function listFolderDirectory({
  fileSystem,
  filePath
}: {
  readonly fileSystem: Pick<FolderFileSystem, "stat" | "readdir" | "readdirWithFileTypes">
  readonly filePath: string
}): Promise<readonly FolderEntry[]> {
  // Saves one stat for each name where the file system can tell the types itself.
  if (fileSystem.readdirWithFileTypes) return fileSystem.readdirWithFileTypes(filePath)
  const names = await fileSystem.readdir(filePath)
  return Promise.all(
    names.map(async (name) => {
      // A link that leads nowhere is an entry all the same.
      const stat = await fileSystem.stat(posix.join(filePath, name)).catch(() => null)
      return { name, isDirectory: stat?.isDirectory === true }
    })
  )
}

function toListingLine({ name, isDirectory }: FolderEntry): string {
  // A name can hold a line break, and would pass for two.
  // oxlint-disable-next-line no-control-regex
  const shown = /[\u0000-\u001f]/.test(name) ? JSON.stringify(name) : name
  return `${shown}${isDirectory ? "/" : ""}\n`
}
