/*
 * Swaps a passage of a file for another and leaves the line breaks around it alone. Search and
 * count use texts in LF form, while replacePassages gets the original text, so that it can write
 * the new lines with fitting breaks. All refusals come before the one writeFile, so a refused edit
 * leaves the file as it was.
 */
import { ToolRefusalError } from "../calls/toolErrors.ts"
import type { FolderTextFileSystem } from "../text/createFolderTextFileSystem.ts"
import { changedLineCount } from "./changedLineCount.ts"
import { dominantNewline, toLf } from "./newlines.ts"
import { replacePassages } from "./replacePassages.ts"
import { inspectFileForWrite, type NewFileNewline } from "./runWriteFile.ts"

export interface FileEdit {
  readonly old_string: string
  readonly new_string: string
  /** Otherwise the passage has to stand there once. */
  readonly replace_all?: boolean | undefined
}

export interface EditRecord {
  readonly path: string
  readonly replacements: number
  readonly changed_lines: number
}

/** Replaces a passage of a file. Refuses whenever it isn't clear which one is meant. */
export async function runEdit({
  fileSystem,
  path,
  edit,
  newFileNewline
}: {
  readonly fileSystem: FolderTextFileSystem
  readonly path: string
  readonly edit: FileEdit
  readonly newFileNewline: NewFileNewline
}): Promise<EditRecord> {
  const oldString = toLf(edit.old_string)
  const newString = toLf(edit.new_string)
  // This also protects countPassages: a search for "" moves on by zero characters and would find
  // the same place forever.
  if (oldString === "") {
    throw new ToolRefusalError(
      "old_string is empty. Give the passage to replace, or write the whole file with write_file."
    )
  }
  // Compared in LF form, so "a\r\n" against "a\n" counts as no change, though the arguments
  // differ.
  if (oldString === newString) {
    throw new ToolRefusalError("old_string and new_string are the same, so nothing would change.")
  }
  const file = await inspectFileForWrite(fileSystem, path)
  if (file.type === "missing") {
    throw new ToolRefusalError(`There is no file at ${path}. To make one, use write_file.`)
  }
  // The inspection brings the text along only if it had to read the file. With ?? an empty text
  // still counts as read.
  const original = file.text ?? (await fileSystem.readFile(path))
  const found = countPassages(toLf(original), oldString)
  if (found === 0) {
    throw new ToolRefusalError(
      `old_string doesn't stand in ${path}. It has to match exactly, with all spaces and line breaks: read the file again.`
    )
  }
  if (found > 1 && edit.replace_all !== true) {
    throw new ToolRefusalError(
      `old_string stands ${found} times in ${path}. Take more of the text around it along, or set replace_all.`
    )
  }
  const text = replacePassages({
    original,
    oldString,
    newString,
    count: found,
    defaultNewline: dominantNewline(original) ?? (await newFileNewline(path))
  })
  await fileSystem.writeFile(path, text)
  return { path, replacements: found, changed_lines: changedLineCount(original, text) }
}

function countPassages(text: string, passage: string): number {
  let count = 0
  // The search goes on behind each match, so passages that overlap count once: "aa" stands in
  // "aaa" one time.
  for (let at = text.indexOf(passage); at !== -1; at = text.indexOf(passage, at + passage.length)) {
    count++
  }
  return count
}
