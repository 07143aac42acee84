/*
 * Builds small ZIP archives, patches single header fields by byte offset, and checks which ones
 * inspection accepts, refuses or finds too large. Inspection reads headers only, so changed packed
 * bytes come to light when the entry is streamed. The patching helpers count back from the end of
 * the file and need an archive that has no comment yet.
 */
import { zipSync } from "fflate"
import { expect, it } from "vitest"
import { inspectXlsxArchive } from "./inspectXlsxArchive.ts"
import { openXlsxEntryStream } from "./openXlsxEntryStream.ts"

/**
 * Both limits are inclusive: the first test reaches exactly 2 entries and 600 + 400 = 1000 bytes.
 */
const limits = { entries: 2, unpackedBytes: 1000 }

it("reads what an archive declares and lets it pass within its limits", () => {
  const archive = zipSync({ "a.xml": new Uint8Array(600), "é.xml": new Uint8Array(400) })
  const { entries, uncompressedBytes } = inspectXlsxArchive(archive, limits)
  expect(entries.map(({ path, uncompressedSize }) => [path, uncompressedSize])).toEqual([
    ["a.xml", 600],
    ["é.xml", 400]
  ])
  expect(uncompressedBytes).toBe(1000)
})

const one = (extra: Record<number, Uint8Array> = {}, name = "a.xml") =>
  zipSync({ [name]: [new Uint8Array(10), { extra, mtime: "2020-01-01" }] })
/**
 * A version byte and four checksum bytes precede the name; the reader skips these five, so zeros
 * will do.
 */
const unicodePath = (name: string) =>
  Uint8Array.from([1, 0, 0, 0, 0, ...new TextEncoder().encode(name)])

// The hidden end fills the last 22 bytes and its comment length reads 9 * 256 = 2304. Nothing
// follows it, so the search stops there instead of going back to the real end.
it.each([
  { when: "it is too short", archive: new Uint8Array(21) },
  { when: "something follows its end", archive: Uint8Array.from([...one(), 0]) },
  {
    when: "a second end hides in the comment of the first",
    archive: withComment(one(), [0x50, 0x4b, 5, 6, ...new Uint8Array(17), 9])
  },
  {
    when: "a name is marked as something else than UTF-8",
    archive: withDirectory(one({}, "é.xml"), (view, at) => view.setUint16(at + 8, 0, true))
  },
  { when: "an entry has a second name", archive: one({ 0x7075: unicodePath("A.xml") }) },
  {
    when: "two parts differ by the case of their names only",
    archive: zipSync({ "a.xml": new Uint8Array(1), "A.xml": new Uint8Array(2) })
  },
  {
    when: "an entry has another name where its bytes begin",
    archive: Uint8Array.from(one(), (byte, index) => (index === 30 ? byte + 1 : byte))
  },
  {
    when: "an entry is encrypted",
    archive: withDirectory(one(), (view, at) => view.setUint16(at + 8, 1, true))
  },
  {
    when: "an entry claims more than any byte can become",
    archive: withDirectory(one(), (view, at) => view.setUint32(at + 24, 1_000_000, true))
  },
  {
    when: "its directory has more entries than it counts",
    archive: withEntryCount(zipSync({ a: new Uint8Array(1), b: new Uint8Array(1) }), 1)
  },
  { when: "the bytes of one entry lie within another one", archive: withEntryInAnother() }
])("refuses an archive when $when", ({ archive }) => {
  expect(() => inspectXlsxArchive(archive)).toThrow(
    expect.objectContaining({ name: "XlsxRefusalError", code: "corrupt_archive" })
  )
})

// Each set of files exceeds one limit only: 3 entries against 2, or 1001 bytes against 1000.
it.each([
  { limit: "entries", files: { a: 0, b: 0, c: 0 } },
  { limit: "unpackedBytes", files: { a: 1001 } }
])("tells an archive above the limit of its $limit from a damaged one", ({ limit, files }) => {
  const sizes = Object.entries(files).map(([name, size]) => [name, new Uint8Array(size)] as const)
  expect(() => inspectXlsxArchive(zipSync(Object.fromEntries(sizes)), limits)).toThrow(
    expect.objectContaining({ name: "XlsxArchiveLimitError", limit })
  )
})

it("accepts a second name that is the same, and a comment", () => {
  const archive = withComment(one({ 0x7075: unicodePath("a.xml") }), [1, 2, 3])
  expect(inspectXlsxArchive(archive).entries).toHaveLength(1)
})

it("accepts a few bytes behind the end where they are allowed", () => {
  // Five bytes follow the end record and its length field claims 3 of them, which leaves 2 as
  // trailing.
  const archive = Uint8Array.from([...withComment(one(), [1, 2, 3]), 10, 10])
  expect(() => inspectXlsxArchive(archive, { trailingBytes: 2 })).not.toThrow()
  expect(() => inspectXlsxArchive(archive, { trailingBytes: 1 })).toThrow(/directory/)
})

/**
 * Longer than one step of 16,384 bytes, so a stored entry arrives in 7 pieces.
 */
const LETTERS = Uint8Array.from({ length: 100_000 }, (_, index) => (index * index) % 251)

async function unpack(archive: Uint8Array, onCount?: (count: number) => void) {
  const inspected = inspectXlsxArchive(archive)
  const chunks: number[] = []
  for await (const chunk of openXlsxEntryStream(inspected, inspected.entries[0]!, onCount)) {
    chunks.push(...chunk)
  }
  return Uint8Array.from(chunks)
}

it.each([0, 6] as const)("unpacks an entry piece by piece, packed at level %d", async (level) => {
  const counts: number[] = []
  const archive = zipSync({ "a.xml": LETTERS }, { level })
  expect(await unpack(archive, (count) => counts.push(count))).toEqual(LETTERS)
  expect(counts.at(-1)).toBe(LETTERS.length)
  const stop = new Error("enough")
  const unpacking = unpack(archive, () => {
    throw stop
  })
  // The caller's own error must come through as the same object, not wrapped in a refusal.
  await expect(unpacking).rejects.toBe(stop)
})

// Byte 40 is packed data, which begins at 30 + 5 = 35.
it.each([
  { when: "a byte has changed", change: (archive: Uint8Array) => (archive[40]! ^= 1) },
  {
    when: "there is less than declared",
    change: (archive: Uint8Array) => {
      // Both headers now declare 100,001 bytes; if only one did, inspection would already refuse
      // the mismatch.
      for (const place of [22, directoryOf(archive) + 24]) archive[place]! += 1
    }
  }
])("refuses an entry in which $when", async ({ change }) => {
  const archive = zipSync({ "a.xml": LETTERS })
  change(archive)
  await expect(unpack(archive)).rejects.toMatchObject({ code: "corrupt_archive" })
})

function withComment(archive: Uint8Array, comment: readonly number[]): Uint8Array {
  const bytes = Uint8Array.from([...archive, ...comment])
  // Without a comment, its length field is the last two bytes.
  new DataView(bytes.buffer).setUint16(archive.length - 2, comment.length, true)
  return bytes
}

function directoryOf(archive: Uint8Array): number {
  // The directory's start stands 16 bytes into the 22 of the end record, hence 6 from the end.
  return new DataView(archive.buffer).getUint32(archive.length - 6, true)
}

/** Changes the record of the first entry. */
function withDirectory(
  archive: Uint8Array,
  change: (view: DataView, at: number) => void
): Uint8Array {
  change(new DataView(archive.buffer), directoryOf(archive))
  return archive
}

function withEntryInAnother(): Uint8Array {
  const inner = zipSync({ b: new Uint8Array(9) }, { level: 0 })
  // Level 0 keeps the inner archive's bytes as they are, so its header for b stands at byte 31.
  // That header matches the outer record for b in name, method and size, which leaves the overlap
  // as the reason to refuse.
  const archive = zipSync({ a: inner, b: new Uint8Array(9) }, { level: 0 })
  const lengthOfHeader = 31
  const lengthOfRecord = 47
  new DataView(archive.buffer).setUint32(
    directoryOf(archive) + lengthOfRecord + 42,
    lengthOfHeader,
    true
  )
  return archive
}

function withEntryCount(archive: Uint8Array, count: number): Uint8Array {
  const view = new DataView(archive.buffer)
  // The end record holds the count twice. Both must change, since differing counts are refused
  // before any entry is read.
  view.setUint16(archive.length - 14, count, true)
  view.setUint16(archive.length - 12, count, true)
  return archive
}
