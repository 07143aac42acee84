/** "MDMP" */
const signature = 0x504d_444d
const directoryEntryBytes = 12
const moduleListStream = 4
/** Of a module's record, where its name's place stands: after image base, size, checksum and time. */
const nameOffset = 8 + 4 + 4 + 4

/** The file name of the program that has crashed, or none where the dump doesn't tell. */
export function minidumpMainModule(dump: Uint8Array): string | undefined {
  const view = new DataView(dump.buffer, dump.byteOffset, dump.byteLength)
  const read = (offset: number | undefined): number | undefined =>
    offset !== undefined && offset + 4 <= dump.byteLength ? view.getUint32(offset, true) : undefined

  if (read(0) !== signature) return undefined
  const directory = read(12)
  if (directory === undefined) return undefined
  const streams = Math.min(read(8) ?? 0, Math.floor(dump.byteLength / directoryEntryBytes))
  for (let stream = 0; stream < streams; stream++) {
    const entry = directory + stream * directoryEntryBytes
    if (read(entry) !== moduleListStream) continue
    const list = read(entry + 8)
    if (list === undefined || !read(list)) return undefined
    return readName(dump, read(list + 4 + nameOffset), read)
  }
  return undefined
}

function readName(
  dump: Uint8Array,
  place: number | undefined,
  read: (offset: number | undefined) => number | undefined
): string | undefined {
  const bytes = read(place)
  if (place === undefined || bytes === undefined) return undefined
  const start = place + 4
  if (start + bytes > dump.byteLength) return undefined
  return new TextDecoder("utf-16le").decode(dump.subarray(start, start + bytes))
}
