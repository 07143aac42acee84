import { ToolRefusalError } from "../calls/toolErrors.ts"
import type { FolderTextFileSystem } from "../text/createFolderTextFileSystem.ts"
import { dominantNewline, fromLf, type Newline, toLf } from "./newlines.ts"

/** The line break of a new file, by its path. */
export type NewFileNewline = (path: string) => Promise<Newline>

export interface WriteRecord {
  readonly path: string
  /** Of the text in UTF-8, in whatever encoding the file is kept. */
  readonly bytes_written: number
  readonly file_existed: boolean
}

/** Writes a whole file, with the line breaks that it had. */
export async function runWriteFile({
  fileSystem,
  path,
  content,
  newFileNewline
}: {
  readonly fileSystem: FolderTextFileSystem
  readonly path: string
  readonly content: string
  readonly newFileNewline: NewFileNewline
}): Promise<WriteRecord> {
  const file = await inspectFileForWrite(fileSystem, path)
  const before = file.type === "missing" ? "" : (file.text ?? (await readOrEmpty(fileSystem, path)))
  const newline = dominantNewline(before) ?? (await newFileNewline(path))
  const text = fromLf(toLf(content), newline)
  await fileSystem.writeFile(path, text)
  return { path, bytes_written: Buffer.byteLength(text), file_existed: file.type === "found" }
}

export type InspectedFile =
  /** With its text, if that had to be read. */
  { readonly type: "found"; readonly text?: string } | { readonly type: "missing" }

/** Fails for what can't be a file with new content. */
export async function inspectFileForWrite(
  fileSystem: FolderTextFileSystem,
  filePath: string
): Promise<InspectedFile> {
  const lookup = await fileSystem.lookupFile(filePath)
  switch (lookup.type) {
    case "found":
    case "missing":
      return { type: lookup.type }
    case "not_file":
      throw new ToolRefusalError(`Path is a ${lookup.kind}, not a file: ${filePath}`)
    case "unreadable":
      try {
        return { type: "found", text: await fileSystem.readFile(filePath) }
      } catch (cause) {
        throw new Error(`Could not inspect ${filePath}: ${lookup.error}`, { cause })
      }
    default:
      throw new Error(`Unexpected file lookup result: ${JSON.stringify(lookup)}`)
  }
}

/** Text that can't be read has no line breaks to keep. */
function readOrEmpty(fileSystem: FolderTextFileSystem, path: string): Promise<string> {
  return fileSystem.readFile(path).catch(() => "")
}
