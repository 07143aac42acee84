import { ToolRefusalError } from "../calls/toolErrors.ts"
import type { FolderFileSystem } from "../text/FolderFiles.ts"
import { readFolderTextForModel } from "../text/readFolderText.ts"
import { listFolderDirectory, readDirectoryWindow } from "./readDirectoryWindow.ts"
import { readFileWindow, type ReadWindow } from "./readFileWindow.ts"
import { type SentRecord, sendFileToService, type ServiceUpload } from "./sendFileToService.ts"

export interface ReadRecord extends ReadWindow {
  /** When the text may not be what the file's author has seen. */
  readonly encoding_note?: string
}

/** Reads some lines of a file, or of a directory's listing. */
export async function runReadFile({
  fileSystem,
  path,
  offset = 0,
  limit,
  upload = null,
  signal
}: {
  readonly fileSystem: FolderFileSystem
  readonly path: string
  readonly offset?: number | undefined
  readonly limit?: number | undefined
  /** Given when the service is to read the file. */
  readonly upload?: ServiceUpload | null
  readonly signal?: AbortSignal
}): Promise<ReadRecord | SentRecord> {
  const { isFile, isDirectory } = await fileSystem.stat(path)
  if (isDirectory) {
    const entries = await listFolderDirectory({ fileSystem, filePath: path })
    return readDirectoryWindow({ entries, limit, offset, path })
  }
  // Nobody knows when a pipe or a device would end.
  if (!isFile) throw new ToolRefusalError(`${path} is neither a file nor a directory.`)
  if (upload) return sendFileToService({ fileSystem, filePath: path }, upload)
  const { text, note, sizeBytes } = await readFolderTextForModel(
    { fileSystem, filePath: path },
    signal
  )
  const window = readFileWindow({ content: text, fileSizeBytes: sizeBytes, limit, offset, path })
  return note === undefined ? window : { ...window, encoding_note: note }
}
