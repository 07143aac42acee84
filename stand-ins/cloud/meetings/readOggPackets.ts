const PAGE_HEADER_BYTES = 27
/** A packet goes on for as long as its pieces are that long. */
const FULL_PIECE = 255

/** The packets of a sound file, without those that only describe it. One that was cut off gives what it has. */
export function readOggPackets(bytes: Buffer): readonly Buffer[] {
  const packets: Buffer[] = []
  let begun: Buffer[] = []
  let page = 0
  while (bytes.toString("latin1", page, page + 4) === "OggS") {
    const count = bytes[page + PAGE_HEADER_BYTES - 1] ?? 0
    let offset = page + PAGE_HEADER_BYTES + count
    for (const length of bytes.subarray(page + PAGE_HEADER_BYTES, offset)) {
      begun.push(bytes.subarray(offset, offset + length))
      offset += length
      if (length === FULL_PIECE) continue
      packets.push(Buffer.concat(begun))
      begun = []
    }
    page = offset
  }
  return packets.filter((packet) => !/^Opus(?:Head|Tags)/.test(packet.toString("latin1", 0, 8)))
}
