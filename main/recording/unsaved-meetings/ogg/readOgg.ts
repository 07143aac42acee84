import {
  OGG_OPUS_GRANULE_SAMPLE_RATE,
  OGG_PAGE_HEADER_BYTES,
  OPUS_HEAD_BYTES,
  OPUS_HEAD_PRE_SKIP_OFFSET
} from "./layout.ts"
import { checksumOf } from "./pages.ts"

export interface OggPage {
  readonly start: number
  readonly bodyStart: number
  /** Behind the body. In a file that was cut off it may lie behind the file's own end. */
  readonly end: number
  readonly granulePosition: number
}

/** Null where no page begins. */
export function readOggPage(bytes: Buffer, start: number): OggPage | null {
  if (bytes.length - start < OGG_PAGE_HEADER_BYTES) return null
  if (bytes.toString("latin1", start, start + 4) !== "OggS") return null
  const bodyStart = start + OGG_PAGE_HEADER_BYTES + bytes[start + 26]!
  const lacing = bytes.subarray(start + OGG_PAGE_HEADER_BYTES, bodyStart)
  const bodyLength = lacing.reduce((sum, value) => sum + value, 0)
  const granulePosition = Number(bytes.readBigInt64LE(start + 6))
  return { start, bodyStart, end: bodyStart + bodyLength, granulePosition }
}

export function readPreSkip(bytes: Buffer, headPage: OggPage): number | null {
  const { bodyStart, end } = headPage
  const hasHead =
    Math.min(end, bytes.length) - bodyStart >= OPUS_HEAD_BYTES &&
    bytes.toString("latin1", bodyStart, bodyStart + 8) === "OpusHead"
  return hasHead ? bytes.readUInt16LE(bodyStart + OPUS_HEAD_PRE_SKIP_OFFSET) : null
}

export interface OggOpusSound {
  readonly pages: readonly OggPage[]
  /** Behind it, nothing can be relied on. */
  readonly lastIntactPage: OggPage
  readonly preSkip: number
}

/** What a file holds up to its last whole page. Null for one without a beginning. */
export function readOggOpus(bytes: Buffer): OggOpusSound | null {
  const pages: OggPage[] = []
  for (let page = readOggPage(bytes, 0); page; page = readOggPage(bytes, page.end)) pages.push(page)
  const [headPage] = pages
  const preSkip = headPage && readPreSkip(bytes, headPage)
  // From the end: whatever lies before a whole page was written before it.
  const lastIntactPage = pages.findLast((page) => isIntact(bytes, page))
  return preSkip == null || !lastIntactPage ? null : { pages, lastIntactPage, preSkip }
}

const isIntact = (bytes: Buffer, { start, end }: OggPage): boolean =>
  end <= bytes.length && bytes.readUInt32LE(start + 22) === checksumOf(bytes.subarray(start, end))

export interface FinishedSound {
  readonly endedAtSeconds: number
  readonly sizeBytes: number
}

/** Null for a file without sound. One that a crash has cut still has all that came before. */
export function measureOggOpusFile(bytes: Buffer): FinishedSound | null {
  const sound = readOggOpus(bytes)
  if (!sound) return null
  const samples = sound.lastIntactPage.granulePosition - sound.preSkip
  if (samples <= 0) return null
  return { endedAtSeconds: samples / OGG_OPUS_GRANULE_SAMPLE_RATE, sizeBytes: bytes.length }
}
