import { zipSync } from "fflate"
import { expect, it } from "vitest"
import { checkArchiveLimits } from "./checkArchiveLimits.ts"
import { inspectXlsxArchive } from "./inspectXlsxArchive.ts"

const limits = { entries: 2, unpackedBytes: 1000 }

it("reads what an archive declares and lets it pass within its limits", () => {
  const archive = zipSync({ "a.xml": new Uint8Array(600), "é.xml": new Uint8Array(400) })
  expect(inspectXlsxArchive(archive)).toEqual({
    entries: [
      { path: "a.xml", uncompressedSize: 600 },
      { path: "é.xml", uncompressedSize: 400 }
    ],
    uncompressedBytes: 1000
  })
  expect(() => checkArchiveLimits(archive, limits)).not.toThrow()
})

const one = (extra: Record<number, Uint8Array> = {}, name = "a.xml") =>
  zipSync({ [name]: [new Uint8Array(10), { extra, mtime: "2020-01-01" }] })
const unicodePath = (name: string) =>
  Uint8Array.from([1, 0, 0, 0, 0, ...new TextEncoder().encode(name)])

it.each([
  { when: "it is too short", archive: new Uint8Array(21), code: "corrupt_archive" },
  {
    when: "something follows its end",
    archive: Uint8Array.from([...one(), 0]),
    code: "corrupt_archive"
  },
  {
    when: "a second end hides in the comment of the first",
    archive: withComment(one(), [0x50, 0x4b, 5, 6, ...new Uint8Array(17), 9]),
    code: "corrupt_archive"
  },
  {
    when: "a name is marked as something else than UTF-8",
    archive: withoutUtf8Mark(one({}, "é.xml")),
    code: "corrupt_archive"
  },
  {
    when: "an entry has a second name",
    archive: one({ 0x7075: unicodePath("A.xml") }),
    code: "corrupt_archive"
  },
  {
    when: "it has too many entries",
    archive: zipSync({ a: new Uint8Array(0), b: new Uint8Array(0), c: new Uint8Array(0) }),
    code: "entry_count_exceeded"
  },
  {
    when: "it unpacks to too much",
    archive: zipSync({ a: new Uint8Array(1001) }),
    code: "unpacked_bytes_exceeded"
  }
])("refuses an archive when $when", ({ archive, code }) => {
  expect(() => checkArchiveLimits(archive, limits)).toThrow(
    expect.objectContaining({ name: "XlsxRefusalError", code })
  )
})

it("accepts a second name that is the same", () => {
  const archive = one({ 0x7075: unicodePath("a.xml") })
  expect(() => checkArchiveLimits(archive, limits)).not.toThrow()
})

it("accepts a few bytes behind the end where they are allowed", () => {
  const archive = Uint8Array.from([...withComment(one(), [1, 2, 3]), 10, 10])
  expect(() => checkArchiveLimits(archive, { ...limits, trailingBytes: 2 })).not.toThrow()
  expect(() => checkArchiveLimits(archive, { ...limits, trailingBytes: 1 })).toThrow(/directory/)
})

it("accepts an archive with a comment", () => {
  expect(() => checkArchiveLimits(withComment(one(), [1, 2, 3]), limits)).not.toThrow()
})

function withComment(archive: Uint8Array, comment: readonly number[]): Uint8Array {
  const bytes = Uint8Array.from([...archive, ...comment])
  new DataView(bytes.buffer).setUint16(archive.length - 2, comment.length, true)
  return bytes
}

/** Clears bit 11 of the only entry's flags in the directory. */
function withoutUtf8Mark(archive: Uint8Array): Uint8Array {
  const view = new DataView(archive.buffer)
  const directory = view.getUint32(archive.length - 6, true)
  view.setUint16(directory + 8, view.getUint16(directory + 8, true) & ~2048, true)
  return archive
}
