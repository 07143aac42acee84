import { posix } from "node:path"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { readErrorCode } from "../../disk-access/index.ts"
import type { FolderFailures } from "../calls/createFolderFailures.ts"
import { lookBeforeChange } from "../pending/lookBeforeChange.ts"
import { encodeFolderText, type WritableEncoding } from "./encodeFolderText.ts"
import type { FolderFileSystem } from "./FolderFiles.ts"
import { readWritableText } from "./readFolderText.ts"

export interface FolderAccess {
  readonly fileSystem: FolderFileSystem
  readonly folderFailures: Pick<FolderFailures, "explain">
}

export type FileLookup =
  | { readonly type: "found" }
  | { readonly type: "missing" }
  | { readonly type: "not_file"; readonly kind: "directory" | "other" }
  /** The error is words that say why. */
  | { readonly type: "unreadable"; readonly error: string }

/** Files as text. What is written keeps the encoding in which the file was read. */
export interface FolderTextFileSystem {
  /** Of a file that is to be written. */
  readonly lookupFile: (path: string) => Promise<FileLookup>
  readonly readFile: (path: string) => Promise<string>
  /** Makes the folders that are missing. */
  readonly writeFile: (path: string, text: string) => Promise<void>
}

export function createFolderTextFileSystem(access: FolderAccess): FolderTextFileSystem {
  const { fileSystem } = access
  const encodings = new Map<string, WritableEncoding>()
  return {
    lookupFile: (path) => lookupFolderFile(access, path),
    async readFile(filePath) {
      const { text, encoding } = await readWritableText({ fileSystem, filePath })
      encodings.set(filePath, encoding)
      return text
    },
    async writeFile(path, text) {
      // A new file, or one that nobody could read as text: it is replaced as a whole.
      const bytes = encodeFolderText(text, encodings.get(path) ?? "utf-8")
      try {
        await fileSystem.writeFile(path, bytes)
      } catch (error) {
        if (readErrorCode(error) !== "ENOENT") throw error
        await fileSystem.mkdir(posix.dirname(path), { recursive: true })
        await fileSystem.writeFile(path, bytes)
      }
    }
  }
}

/** Never fails: whatever is wrong with the path is an answer. */
async function lookupFolderFile(
  { fileSystem, folderFailures }: FolderAccess,
  filePath: string
): Promise<FileLookup> {
  try {
    const { isFile, isDirectory } = await lookBeforeChange(() => fileSystem.stat(filePath))
    if (isFile) return { type: "found" }
    return { type: "not_file", kind: isDirectory ? "directory" : "other" }
  } catch (error) {
    if (readErrorCode(error) === "ENOENT") return { type: "missing" }
    const words = folderFailures.explain({ path: filePath, error })
    return {
      type: "unreadable",
      error: words ?? messageOf(error)
    }
  }
}
