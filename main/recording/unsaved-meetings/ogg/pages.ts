/*
 * Builds the bytes of an Ogg stream that carries Opus: pages made of a header, a lacing table and
 * packets, and the two packets that open the stream. buildOpusHead and buildOpusTags return bare
 * packets, which a caller has to hand to buildOggPage. Building and measuring share laceOf, so
 * that the lacing foretold is the lacing written.
 */
import { OGG_PAGE_HEADER_BYTES, OPUS_HEAD_BYTES, OPUS_HEAD_PRE_SKIP_OFFSET } from "./layout.ts"

const OPUS_HEAD_VERSION = 1
const MAX_LACING_VALUES = 255
const LACING_MAX = 255

/** Flags of a page's header. */
export const FIRST_PAGE = 0x02
export const LAST_PAGE = 0x04

export interface OggPageContent {
  readonly headerType: number
  /** Samples at 48 kHz that are decoded at the end of the page. */
  readonly granulePosition: number
  readonly serialNumber: number
  readonly sequenceNumber: number
  readonly packets: readonly Uint8Array[]
}

export function buildOggPage({
  headerType,
  granulePosition,
  serialNumber,
  sequenceNumber,
  packets
}: OggPageContent): Buffer {
  // The header counts lacing values in a single byte, so a page can describe 255 of them at most.
  const lacing = packets.flatMap(({ length }) => laceOf(length))
  if (lacing.length > MAX_LACING_VALUES) {
    throw new RangeError(`A page has no room for ${lacing.length} lacing values`)
  }
  const header = Buffer.alloc(OGG_PAGE_HEADER_BYTES)
  header.write("OggS", "latin1")
  header.writeUInt8(headerType, 5)
  header.writeBigInt64LE(BigInt(granulePosition), 6)
  header.writeUInt32LE(serialNumber, 14)
  header.writeUInt32LE(sequenceNumber, 18)
  header.writeUInt8(lacing.length, 26)
  const page = Buffer.concat([header, Buffer.from(lacing), ...packets])
  // Comes last, since it covers the lacing and the packets too.
  page.writeUInt32LE(checksumOf(page), CHECKSUM_OFFSET)
  return page
}

/** The stream's first packet. */
export function buildOpusHead({
  channelCount,
  preSkip,
  inputSampleRate
}: {
  readonly channelCount: number
  readonly preSkip: number
  readonly inputSampleRate: number
}): Buffer {
  const head = Buffer.alloc(OPUS_HEAD_BYTES)
  head.write("OpusHead", "latin1")
  head.writeUInt8(OPUS_HEAD_VERSION, 8)
  head.writeUInt8(channelCount, 9)
  head.writeUInt16LE(preSkip, OPUS_HEAD_PRE_SKIP_OFFSET)
  head.writeUInt32LE(inputSampleRate, 12)
  return head
}

/** The second one, which names nothing but us. */
export function buildOpusTags(): Buffer {
  const vendor = Buffer.from("Oska")
  const tags = Buffer.alloc(8 + 4 + vendor.length + 4)
  tags.write("OpusTags", "latin1")
  tags.writeUInt32LE(vendor.length, 8)
  vendor.copy(tags, 12)
  return tags
}

/** How large a file gets, before it is written. */
export function measureOggPages({
  packets,
  packetsPerPage
}: {
  readonly packets: readonly Uint8Array[]
  readonly packetsPerPage: number
}): number {
  const pages = Math.ceil(packets.length / packetsPerPage)
  // Two packets of 300 bytes on a page each come to 2 * 27 + 2 * (2 + 300) = 658.
  return packets.reduce(
    (size, { length }) => size + laceOf(length).length + length,
    pages * OGG_PAGE_HEADER_BYTES
  )
}

/**
 * A value below 255 ends a packet: 300 gives [255, 45], and 255 gives [255, 0], where the zero
 * keeps the next packet from being joined to it.
 */
const laceOf = (length: number): readonly number[] => [
  ...Array<number>(Math.floor(length / LACING_MAX)).fill(LACING_MAX),
  length % LACING_MAX
]

const CHECKSUM_OFFSET = 22
const POLYNOMIAL = 0x04_c1_1d_b7

const remainders = Uint32Array.from({ length: 256 }, (_, byte) => {
  let remainder = byte << 24
  for (let bit = 0; bit < 8; bit++) {
    // Bit operators yield signed 32-bit numbers, so a negative remainder is one whose top bit is
    // about to be shifted out.
    remainder = (remainder << 1) ^ (remainder < 0 ? POLYNOMIAL : 0)
  }
  return remainder
})

/** Of a whole page, as if its own checksum were zero. */
export function checksumOf(page: Uint8Array): number {
  let remainder = 0
  for (let index = 0; index < page.length; index++) {
    const isChecksum = index >= CHECKSUM_OFFSET && index < CHECKSUM_OFFSET + 4
    const byte = isChecksum ? 0 : page[index]!
    remainder = (remainder << 8) ^ remainders[((remainder >>> 24) ^ byte) & 0xff]!
  }
  // Makes the signed result unsigned, as writeUInt32LE throws on negative numbers.
  return remainder >>> 0
}
