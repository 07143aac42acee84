/*
 * Checks how files are decoded, encoded, shown and edited, each time on an in-memory file system
 * that holds a single file. Expected bytes are written in hex, so that marks and byte order can be
 * seen.
 */
import { InMemoryFs } from "just-bash"
import { expect, it } from "vitest"
import { createFolderTextFileSystem } from "./createFolderTextFileSystem.ts"
import { decodeFolderFile } from "./decodeFolderFile.ts"
import { encodeFolderText } from "./encodeFolderText.ts"
import { readFolderTextForModel, WINDOWS_1252_NOTE } from "./readFolderText.ts"

const path = "/local-mount/a.txt"

/**
 * Hands out the file system too, so that a test can look at the raw bytes behind the text layer.
 */
function textFiles(bytes: Uint8Array) {
  const fileSystem = new InMemoryFs({ [path]: bytes })
  return {
    fileSystem,
    files: createFolderTextFileSystem({ fileSystem, folderFailures: { explain: () => null } })
  }
}

// Each file holds "hé" before and "é!" after. In UTF-8 é is c3a9; in the 16-bit forms it is e900
// or 00e9, after the mark fffe or feff.
it.each([
  { encoding: "utf-8", before: "68c3a9", after: "c3a921" },
  { encoding: "utf-8-bom", before: "efbbbf68c3a9", after: "efbbbfc3a921" },
  { encoding: "utf-16le", before: "fffe6800e900", after: "fffee9002100" },
  { encoding: "utf-16be", before: "feff006800e9", after: "feff00e90021" }
])("writes $encoding back as it was", async ({ encoding, before, after }) => {
  const bytes = Buffer.from(before, "hex")
  expect(decodeFolderFile(bytes)).toEqual({ type: "text", text: "hé", encoding })
  const { files, fileSystem } = textFiles(bytes)
  // The read has to come first: it records the path's encoding. Without it writeFile falls back to
  // plain UTF-8, and the three cases with a mark fail.
  await files.readFile(path)
  await files.writeFile(path, "é!")
  expect(Buffer.from(await fileSystem.readFileBuffer(path)).toString("hex")).toBe(after)
})

// An undefined encoding stands for binary. A mark alone doesn't make UTF-16: fffe68 has three
// bytes, so it falls through to the later checks, where ff is no UTF-8. The bytes 00d8 are a lone
// surrogate, and their zero then makes the file binary. In the last case the zero has index 8192,
// just past the bytes that are searched.
it.each([
  { when: "an odd number of bytes follows the mark", hex: "fffe68", encoding: "windows-1252" },
  { when: "that leaves a zero byte", hex: "fffe680069", encoding: undefined },
  { when: "half a character follows the mark", hex: "fffe00d8", encoding: undefined },
  { when: "a byte is no UTF-8", hex: "e9", encoding: "windows-1252" },
  { when: "a zero byte comes late", hex: `${"61".repeat(8192)}00`, encoding: "utf-8" }
])("takes a file for $encoding when $when", ({ hex, encoding }) => {
  expect(decodeFolderFile(Buffer.from(hex, "hex"))).toMatchObject(
    encoding ? { type: "text", encoding } : { type: "binary" }
  )
})

it("never writes half a character, which would make the file unreadable", () => {
  // The lone surrogate becomes U+FFFD. Left as it was, decoding would reject the UTF-16 and then
  // find the zero byte of "a".
  const bytes = encodeFolderText("a\ud800", "utf-16le")
  expect(decodeFolderFile(bytes)).toMatchObject({ text: "a\ufffd" })
})

it("shows old Windows text with a note, and lets nobody edit it", async () => {
  // 80 and 9f go through the table, e9 is the same in latin1, and 81 has no character, so it stays
  // a control code.
  const { files, fileSystem } = textFiles(Uint8Array.of(0x80, 0x9f, 0xe9, 0x81))
  expect(await readFolderTextForModel({ fileSystem, filePath: path })).toEqual({
    text: "€Ÿé\u0081",
    note: WINDOWS_1252_NOTE,
    sizeBytes: 4
  })
  await expect(files.readFile(path)).rejects.toThrow(
    `${path} isn't UTF-8 or UTF-16 text, so its encoding can't be written back safely.`
  )
})

it("refuses binary files with their size", async () => {
  const { files, fileSystem } = textFiles(new Uint8Array(1500))
  await expect(readFolderTextForModel({ fileSystem, filePath: path })).rejects.toThrow(
    `${path} is a binary file (1.5 kB) and can't be shown.`
  )
  await expect(files.readFile(path)).rejects.toThrow(
    `${path} is a binary file, so the file tools can't change it.`
  )
})

it("makes the folders that a new file needs", async () => {
  const { files } = textFiles(new Uint8Array())
  const newPath = "/local-mount/new/folder/b.txt"
  expect(await files.lookupFile(newPath)).toEqual({ type: "missing" })
  // No read went before, so the new file is written as plain UTF-8.
  await files.writeFile(newPath, "text")
  expect(await files.readFile(newPath)).toBe("text")
  expect(await files.lookupFile("/local-mount/new")).toEqual({
    type: "not_file",
    kind: "directory"
  })
})
