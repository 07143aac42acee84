/*
 * Checks reading in windows, replacing passages, counting changed lines and the two tools that
 * write. The functions that only work on text get tables of inputs and expected results.
 * runWriteFile and runEdit work on an in-memory file system that textFiles builds anew for each
 * case, and the file is then read back to see what was really written. Nearly all cases share one
 * path, whose .txt ending matters where .editorconfig sections are matched.
 */
import { InMemoryFs } from "just-bash"
import { expect, it } from "vitest"
import { createFolderTextFileSystem } from "../text/createFolderTextFileSystem.ts"
import { changedLineCount } from "./changedLineCount.ts"
import { directoriesUpTo, folderNewFileNewline } from "./folderNewFileNewline.ts"
import { readDirectoryWindow } from "./readDirectoryWindow.ts"
import { MAX_READ_BYTES, readFileWindow } from "./readFileWindow.ts"
import { replacePassages } from "./replacePassages.ts"
import { type FileEdit, runEdit } from "./runEdit.ts"
import { runWriteFile } from "./runWriteFile.ts"

const path = "/local-mount/a.txt"
/**
 * Each "é" takes two bytes in UTF-8, so this is twice what one read may return.
 */
const longLine = "é".repeat(MAX_READ_BYTES)
/**
 * With its line break this is exactly half of the limit. Two of them fill a read to the last byte,
 * and a single "c" after them is already too much.
 */
const half = `${"x".repeat(MAX_READ_BYTES / 2 - 1)}\n`

// next is the offset to go on from, and null once nothing is left. With limit 0 it stays at 0, so
// a read of no lines still counts as cut short.
it.each([
  { when: "all of it fits", text: "a\r\nb\n", content: "a\r\nb\n", lines: 2, total: 2, next: null },
  { when: "it is empty", text: "", content: "", lines: 0, total: 0, next: null },
  {
    when: "only its last line is left",
    text: "a\nb\nc",
    offset: 2,
    content: "c",
    lines: 1,
    total: 3,
    next: null
  },
  { when: "no line is wanted", text: "a\nb", limit: 0, content: "", lines: 0, total: 2, next: 0 },
  {
    when: "two lines are wanted",
    text: "a\nb\nc",
    limit: 2,
    content: "a\nb\n",
    lines: 2,
    total: 3,
    next: 2
  },
  {
    when: "the third line is too much",
    text: `${half}${half}c`,
    content: half + half,
    lines: 2,
    total: 3,
    next: 2
  }
])("reads a file when $when", ({ text, offset = 0, limit, content, lines, total, next }) => {
  // The 9 has nothing to do with the text: the size has to be passed through, not worked out from
  // the content.
  expect(readFileWindow({ content: text, fileSizeBytes: 9, limit, offset, path })).toEqual({
    path,
    content,
    file_size_bytes: 9,
    returned_bytes: Buffer.byteLength(content),
    offset,
    lines_read: lines,
    was_truncated: next !== null,
    total_lines: total,
    next_offset: next
  })
})

it("cuts a line that is too long by itself between two characters, and says so", () => {
  // The "a" in front takes one byte, so the two-byte characters end at odd counts. The limit is
  // even, so the last character that fits ends one byte before it. The whole line has 1 + 2 *
  // MAX_READ_BYTES + 1 bytes, with its line break.
  const text = `a${longLine}\nb`
  const window = readFileWindow({ content: text, fileSizeBytes: 9, offset: 0, path })
  // The offset counts lines, so the next read starts at "b" and the rest of the long line is
  // passed over. That is why the note has to say so.
  expect(window).toMatchObject({ lines_read: 1, was_truncated: true, next_offset: 1 })
  expect(window.returned_bytes).toBe(MAX_READ_BYTES - 1)
  expect(window.note).toContain(
    `The line at offset 0 is ${2 * MAX_READ_BYTES + 2} bytes, more than the ${MAX_READ_BYTES} bytes read_file returns at once: content holds only its first ${MAX_READ_BYTES - 1} bytes`
  )
})

it("lists a directory by name, in parts", () => {
  // The name with a line break is shown in quotes and escaped, or it would take two lines of the
  // listing. The order fits the names as shown: the quote sorts before "B", capitals before small
  // letters, so "b" is the one left over.
  const entries = ["b", "B", "a", "new\nline"].map((name) => ({ name, isDirectory: name === "a" }))
  expect(readDirectoryWindow({ entries, limit: 3, offset: 0, path })).toMatchObject({
    content: '"new\\nline"\nB\na/\n',
    total_lines: 4,
    was_truncated: true,
    next_offset: 3
  })
  // Offset 0 is fine even when there is nothing to list. Only a higher one is refused, as the next
  // table shows.
  expect(readDirectoryWindow({ entries: [], offset: 0, path })).toMatchObject({ lines_read: 0 })
})

it.each([
  { lines: 0, message: "the file: the file is empty" },
  { lines: 3, message: "the file: it has 3 lines, so the last offset is 2" },
  { lines: 0, isListing: true, message: "the listing: the directory is empty" },
  {
    lines: 5,
    isListing: true,
    message: "the listing: the directory has 5 entries, so the last offset is 4"
  }
])("refuses to read past $message", ({ lines, isListing, message }) => {
  const entries = Array.from({ length: lines }, (_, at) => ({ name: `${at}`, isDirectory: false }))
  // The first offset that is too high: 3 for three lines, whose last offset is 2. With no lines it
  // has to be 1, because 0 is accepted.
  const offset = Math.max(1, lines)
  // Kept as a function, since toThrow has to make the call itself to catch the error.
  const read = () =>
    isListing
      ? readDirectoryWindow({ entries, offset, path })
      : readFileWindow({ content: "a\n".repeat(lines), fileSizeBytes: 0, offset, path })
  expect(read).toThrow(`offset ${offset} is past the end of ${message}`)
})

// New line breaks follow the line in which the passage stands: in the mixed file "b" ends with
// CRLF, so the break between 1 and 2 becomes CRLF too. A line without an end takes the default,
// even if the file has CRLF elsewhere. In the last case, taking "b" out would put a lone CR right
// before an LF, and the two would read as one break. The LF is therefore written as CRLF, which
// keeps two.
it.each([
  {
    when: "the file has long line breaks",
    original: "a\r\nb\r\nc",
    old: "a\nb",
    to: "x\ny\nz",
    text: "x\r\ny\r\nz\r\nc"
  },
  {
    when: "the rest is mixed",
    original: "a\nb\r\nc\n",
    old: "b",
    to: "1\n2",
    text: "a\n1\r\n2\r\nc\n"
  },
  { when: "the line has no end", original: "a\r\nb", old: "b", to: "1\n2", text: "a\r\n1\n2" },
  { when: "only two are wanted", original: "a-a-a", old: "a", to: "b", count: 2, text: "b-b-a" },
  { when: "passages overlap", original: "aaa", old: "aa", to: "b", text: "ba" },
  { when: "it ends between lines", original: "a\r\nb", old: "a\n", to: "", text: "b" },
  {
    when: "it ends before a line break",
    original: "x\r\nab\r\n",
    old: "\nab",
    to: "",
    text: "x\r\n"
  },
  {
    when: "two line breaks would become one",
    original: "a\rb\nc",
    old: "b",
    to: "",
    text: "a\r\r\nc"
  }
])("replaces a passage when $when", ({ original, old, to, count = 9, text }) => {
  // count is an upper bound. 9 is more than any of these texts holds, so only the case that sets 2
  // leaves a passage standing.
  const passage = { oldString: old, newString: to, count }
  expect(replacePassages({ original, ...passage, defaultNewline: "\n" })).toBe(text)
})

it("replaces many passages of one long line at once", () => {
  // Each of the 500,000 pairs grows from two characters to three, as "a" becomes CRLF. Going
  // through the whole line again for every passage would take far too long here.
  const original = "ab".repeat(500_000)
  const passage = { oldString: "a", newString: "\n", count: Number.POSITIVE_INFINITY }
  const text = replacePassages({ original, ...passage, defaultNewline: "\r\n" })
  expect(text).toHaveLength(1_500_000)
})

// A line that is replaced counts once, not as one removed and one added. The last line counts even
// without a line break.
it.each([
  { before: "a\nb\nc\n", after: "a\nb\nc\n", lines: 0 },
  { before: "a\nb\nc\nd\ne\n", after: "a\nb\nX\nd\ne\n", lines: 1 },
  { before: "", after: "a\nb\nc", lines: 3 },
  { before: "a\na\n", after: "a\na\na\n", lines: 1 }
])("counts $lines changed lines from $before to $after", ({ before, after, lines }) => {
  expect(changedLineCount(before, after)).toBe(lines)
})

function textFiles(files: Readonly<Record<string, string>>) {
  // The tools, the newline lookup and read all share this one file system, so read sees what a
  // tool has written, without the text layer in between.
  const fileSystem = new InMemoryFs({ ...files })
  return {
    fileSystem: createFolderTextFileSystem({ fileSystem, folderFailures: { explain: () => null } }),
    newFileNewline: (newPath: string) => folderNewFileNewline(fileSystem, newPath),
    read: () => fileSystem.readFile(path)
  }
}

it.each([
  { when: "there was none", before: null, config: "", written: "a\nb\n" },
  { when: "it was empty", before: "", config: "", written: "a\nb\n" },
  { when: "it had long line breaks", before: "x\r\n", config: "", written: "a\r\nb\r\n" },
  {
    when: "the folder wants long ones",
    before: null,
    config: "[*.{md,txt}]\nend_of_line = crlf",
    written: "a\r\nb\r\n"
  },
  {
    when: "the folder wants them elsewhere",
    before: null,
    config: "[*.md]\nend_of_line = crlf",
    written: "a\nb\n"
  }
])("writes a file with the right line breaks when $when", async ({ before, config, written }) => {
  // Null means that there is no file, and spreading false adds no key. An empty string still makes
  // a file, which is why the check is against null.
  const { read, ...files } = textFiles({
    "/local-mount/.editorconfig": config,
    ...(before !== null && { [path]: before })
  })
  // The content mixes both kinds of line break, so it comes out right only if all of them are
  // converted. The length can stand for the bytes because the texts are plain ASCII.
  expect(await runWriteFile({ ...files, path, content: "a\r\nb\n" })).toEqual({
    path,
    bytes_written: written.length,
    file_existed: before !== null
  })
  expect(await read()).toBe(written)
})

it("writes no file in place of a directory", async () => {
  // A file below the path makes the path itself a directory.
  const { read: _, ...files } = textFiles({ [`${path}/inside`]: "" })
  await expect(runWriteFile({ ...files, path, content: "" })).rejects.toThrow(
    `Path is a directory, not a file: ${path}`
  )
})

// In the second case the first "2" brings its own CRLF and the old one stays behind it, hence the
// empty line. The last "two" has no line end, so its break comes from what the file mostly uses.
it.each<{ edit: FileEdit; text: string; problem?: string }>([
  { edit: { old_string: "one\r\n", new_string: "1\n" }, text: "1\r\ntwo\r\ntwo" },
  {
    edit: { old_string: "two", new_string: "2\n", replace_all: true },
    text: "one\r\n2\r\n\r\n2\r\n"
  },
  {
    edit: { old_string: "two", new_string: "2" },
    text: "",
    problem: `old_string stands 2 times in ${path}.`
  },
  {
    edit: { old_string: "three", new_string: "3" },
    text: "",
    problem: `old_string doesn't stand in ${path}.`
  },
  { edit: { old_string: "", new_string: "3" }, text: "", problem: "old_string is empty." },
  { edit: { old_string: "a\r\n", new_string: "a\n" }, text: "", problem: "nothing would change" }
])("edits $edit.old_string: $text$problem", async ({ edit, text, problem }) => {
  const before = "one\r\ntwo\r\ntwo"
  const { read, ...files } = textFiles({ [path]: before })
  // Not awaited yet, so that a refusal can be expected below instead of failing the test here.
  const done = runEdit({ ...files, path, edit })
  if (problem) await expect(done).rejects.toThrow(problem)
  else await done
  // After a refusal the file must still hold its old text.
  expect(await read()).toBe(problem ? before : text)
})

it("walks up to a root and no further", () => {
  // The nearest directory comes first, and the root itself is included.
  expect(directoriesUpTo("/r/a/b", "/r")).toEqual(["/r/a/b", "/r/a", "/r"])
  // "/rx" begins with the same characters as "/r" but doesn't lie in it, so comparing the
  // beginnings of the paths isn't enough.
  expect(directoriesUpTo("/rx", "/r")).toEqual([])
})
