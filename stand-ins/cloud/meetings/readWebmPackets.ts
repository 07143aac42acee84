/** Elements that hold others. The rest are passed by. */
const masters = new Set([0x18538067, 0x1f43b675, 0xa0])
/** With one packet each: browsers lace none. */
const blocks = new Set([0xa3, 0xa1])
const BLOCK_HEADER_BYTES = 3

/** The packets of a clip with one track. One that was cut off gives what it has. */
export function readWebmPackets(bytes: Buffer): readonly Buffer[] {
  const packets: Buffer[] = []
  let offset = 0
  while (offset < bytes.length) {
    const id = readNumber(bytes, offset, true)
    const size = id && readNumber(bytes, id.end, false)
    if (!size) break
    offset = size.end
    if (masters.has(id.value)) continue
    const end = offset + size.value
    if (end > bytes.length) break
    if (blocks.has(id.value)) {
      const track = readNumber(bytes, offset, false)
      if (track) packets.push(bytes.subarray(track.end + BLOCK_HEADER_BYTES, end))
    }
    offset = end
  }
  return packets
}

/** As many bytes as the first one has zeros in front, and itself. An id keeps the mark of its length. */
function readNumber(
  bytes: Buffer,
  start: number,
  isId: boolean
): { readonly value: number; readonly end: number } | null {
  const first = bytes[start]
  if (!first) return null
  const length = Math.clz32(first) - 23
  const end = start + length
  if (end > bytes.length) return null
  let value = isId ? first : first & (0xff >> length)
  for (let at = start + 1; at < end; at++) value = value * 256 + bytes[at]!
  return { value, end }
}
