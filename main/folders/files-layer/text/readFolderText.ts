/*
 * Turns the bytes of a shared file into text, once for showing it and once for editing it. Both
 * ways check the size before they load anything, then let decodeFolderFile decide what the bytes
 * are. Showing is the lenient way: it converts workbooks and passes windows-1252 text with a note.
 * Editing refuses whatever could not be encoded again, and hands on the encoding that the write
 * needs.
 */
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { ToolRefusalError } from "../calls/toolErrors.ts"
import { FOLDER_SHELL_LIMITS } from "../limits/folderShellLimits.ts"
import { decodeFolderFile } from "./decodeFolderFile.ts"
import type { WritableEncoding } from "./encodeFolderText.ts"
import type { FolderFile } from "./FolderFiles.ts"
import { convertFolderWorkbook, isExcelWorkbookPath } from "./workbook/convertFolderWorkbook.ts"

export const WINDOWS_1252_NOTE =
  "This file isn't UTF-8 or UTF-16 text. It was read as windows-1252, so letters beyond plain ones may be wrong, and the file tools can't edit it."

export interface TextForModel {
  readonly text: string
  /** What the assistant has to know about the text. */
  readonly note?: string
  /** On disk. */
  readonly sizeBytes: number
}

export async function readFolderTextForModel(
  file: FolderFile,
  signal?: AbortSignal
): Promise<TextForModel> {
  const { filePath } = file
  const bytes = await readFolderBytes(file)
  const sizeBytes = bytes.length
  // Goes by the extension and comes before decoding, because a workbook is a zip package and its
  // zero bytes would make it count as binary. Only this branch uses the signal.
  if (isExcelWorkbookPath(filePath)) {
    return { text: await convertFolderWorkbook(filePath, bytes, signal), sizeBytes }
  }
  const content = decodeFolderFile(bytes)
  if (content.type === "binary") {
    throw new ToolRefusalError(
      `${filePath} is a binary file (${formatByteSize(sizeBytes)}) and can't be shown.`
    )
  }
  const { text, encoding } = content
  return { text, sizeBytes, ...(encoding === "windows-1252" && { note: WINDOWS_1252_NOTE }) }
}

export interface WritableText {
  readonly text: string
  readonly encoding: WritableEncoding
}

/** Only text that can be written back with every character as it was. */
export async function readWritableText(file: FolderFile): Promise<WritableText> {
  const { filePath } = file
  const content = decodeFolderFile(await readFolderBytes(file))
  if (content.type === "binary") {
    throw new ToolRefusalError(`${filePath} is a binary file, so the file tools can't change it.`)
  }
  const { text, encoding } = content
  // Besides refusing, this narrows the type: what is left of TextEncoding is exactly
  // WritableEncoding.
  if (encoding === "windows-1252") {
    throw new ToolRefusalError(
      `${filePath} isn't UTF-8 or UTF-16 text, so its encoding can't be written back safely.`
    )
  }
  return { text, encoding }
}

async function readFolderBytes({ fileSystem, filePath }: FolderFile): Promise<Uint8Array> {
  // Asking for the size first keeps a huge file out of memory. A file of exactly the limit still
  // passes, and a failing stat reaches the caller as it is.
  const { size } = await fileSystem.stat(filePath)
  if (size > FOLDER_SHELL_LIMITS.maxFileReadBytes) {
    throw new ToolRefusalError(
      `${filePath} is too large for the file tools (${formatByteSize(size)}). Use a shell command for the part that you need, for example head, tail or grep.`
    )
  }
  return fileSystem.readFileBuffer(filePath)
}
