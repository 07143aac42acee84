/*
 * Walks the segments of a JPEG file in order and gathers tables and flags in `Settings` until a
 * scan needs them. The frame header creates the coefficient store, each scan header then starts a
 * reader that fills part of it, and the pixels are made once, after the walk. Order matters: a
 * scan uses the tables as they stand when it begins, and a scan before the frame header ends the
 * walk. Stopping early keeps the coefficients read so far.
 */
import type { DecodedPicture } from "../DecodedPicture.ts"
import { ZIGZAG } from "../jpegTables.ts"
import { ArithmeticReader } from "./ArithmeticReader.ts"
import { HuffmanReader } from "./HuffmanReader.ts"
import { buildHuffman2, type HuffmanTable } from "./huffmanTable.ts"
import { readFrame, type JpegFrame, type ScanComponent, type ScanRange } from "./JpegFrame.ts"
import { jpegPixels, type JpegColors } from "./jpegPixels.ts"
import { countBlocks, readScan } from "./readScan.ts"

const MARKER = { dht: 0xc4, dac: 0xcc, end: 0xd9, sos: 0xda, dqt: 0xdb, dri: 0xdd } as const
/**
 * Three Huffman frames, then two arithmetic ones. Any other frame marker ends the walk.
 */
const FRAMES = new Set([0xc0, 0xc1, 0xc2, 0xc9, 0xca])
const JFIF = 0xe0
const ADOBE = 0xee

/** A file may ask for scan after scan over a large picture at the price of some bytes each. */
const MOST_BLOCKS = 1 << 24

/** What the segments of a file have said so far. */
interface Settings {
  /**
   * A later table goes in as a new array, so a component that took the earlier one keeps it.
   */
  readonly quant: Uint16Array[]
  readonly dcTables: HuffmanTable[]
  readonly acTables: HuffmanTable[]
  /**
   * Used by arithmetic coding only. Files that set no bounds get 0 and 1 here, and 5 in
   * `acBounds`.
   */
  readonly dcBounds: [lower: number, upper: number][]
  readonly acBounds: number[]
  restartInterval: number
  isJfif: boolean
  /** The colour transform that a print program wrote down. */
  transform: number | null
}

/**
 * The pixels of a JPEG file of 8 bits a sample, sequential or progressive, with Huffman or arithmetic coding.
 * A damaged file gives what could be read of it; null when that is nothing.
 */
export function decodeJpeg(bytes: Uint8Array): DecodedPicture | null {
  const settings: Settings = {
    quant: [],
    dcTables: [],
    acTables: [],
    dcBounds: Array.from({ length: 4 }, () => [0, 1]),
    acBounds: [5, 5, 5, 5],
    restartInterval: 0,
    isJfif: false,
    transform: null
  }
  let frame: JpegFrame | null = null
  let blocks = 0
  for (let at = 2; at + 4 <= bytes.length;) {
    const marker = bytes[at + 1]!
    // Steps byte by byte to the next marker. This also carries the walk across the coded data of a
    // scan, since only the scan's header is jumped over below, and it passes repeated 0xff fill
    // bytes.
    if (bytes[at] !== 0xff || marker === 0xff) {
      at++
      continue
    }
    // These have no length field: the 0 after a data byte 0xff, the restart markers and a repeated
    // start marker. Reading a length here would jump into the middle of coded data.
    if (marker <= 1 || (marker >= 0xd0 && marker <= 0xd8)) {
      at += 2
      continue
    }
    if (marker === MARKER.end) break
    // The length counts its own two bytes. At 20 with length 67, the segment ends at 89 and its
    // data is the 65 bytes from 24 on, enough for one quantization table of single bytes.
    const end = at + 2 + ((bytes[at + 2]! << 8) | bytes[at + 3]!)
    const data = bytes.subarray(at + 4, end)
    if (marker === MARKER.sos) {
      const scan = frame && readScanHeader(frame, data)
      if (!frame || !scan) break
      const count = countBlocks(frame, scan.parts)
      // Checked before decoding, so the scan that would pass the limit is left out whole and the
      // earlier ones still make a picture.
      if (blocks + count > MOST_BLOCKS) break
      blocks += count
      decodeScan(bytes, end, frame, scan, settings)
    } else if (marker >= 0xc0 && marker <= 0xcf && marker !== MARKER.dht && marker !== MARKER.dac) {
      // A second frame header ends the walk too, as the coefficients belong to the first.
      if (frame || !FRAMES.has(marker)) break
      frame = readFrame(data, marker)
      if (!frame) return null
    } else {
      readSegment(marker, data, settings)
    }
    at = Math.max(at + 2, end)
  }
  // `blocks` counts what the scans asked for, not what was read well, so a damaged scan still
  // leads to a picture.
  return frame && blocks > 0 ? jpegPixels(frame, colorsOf(frame, settings)) : null
}

/**
 * Passes a segment to its reader by marker and ignores the markers it does not know. An Adobe
 * segment too short to hold a transform counts as transform 0, which is not the same as having no
 * such segment.
 */
function readSegment(marker: number, data: Uint8Array, settings: Settings): void {
  if (marker === MARKER.dqt) readQuantTables(data, settings)
  else if (marker === MARKER.dht) readHuffmanTables(data, settings)
  else if (marker === MARKER.dac) readBounds(data, settings)
  else if (marker === MARKER.dri) settings.restartInterval = (data[0]! << 8) | data[1]!
  else if (marker === JFIF && startsWith(data, "JFIF")) settings.isJfif = true
  else if (marker === ADOBE && startsWith(data, "Adobe")) settings.transform = data[11] ?? 0
}

function startsWith(data: Uint8Array, text: string): boolean {
  return String.fromCharCode(...data.subarray(0, text.length)) === text
}

function readQuantTables(data: Uint8Array, { quant }: Settings): void {
  for (let at = 0; at < data.length;) {
    const head = data[at++]!
    const size = head >> 4 ? 2 : 1
    // A table that is cut short is dropped, and whatever its slot held before stays.
    if (at + 64 * size > data.length) return
    const table = new Uint16Array(64)
    // The file lists entries in zigzag order; storing them by natural place matches the order of
    // `coef`.
    for (const natural of ZIGZAG) {
      table[natural] = size === 2 ? (data[at]! << 8) | data[at + 1]! : data[at]!
      at += size
    }
    quant[head & 3] = table
  }
}

function readHuffmanTables(data: Uint8Array, { dcTables, acTables }: Settings): void {
  for (let at = 0; at + 17 <= data.length;) {
    const head = data[at]!
    const counts = data.subarray(at + 1, at + 17)
    // The 16 counts tell how many values follow: counts of 2, 1 and then zeros mean 3 values, so
    // the table takes 20 bytes.
    const end = at + 17 + counts.reduce((sum, count) => sum + count, 0)
    const tables = head >> 4 ? acTables : dcTables
    tables[head & 3] = buildHuffman2(counts, data.subarray(at + 17, end))
    at = end
  }
}

function readBounds(data: Uint8Array, { dcBounds, acBounds }: Settings): void {
  for (let at = 0; at + 2 <= data.length; at += 2) {
    const [head, value] = [data[at]!, data[at + 1]!]
    if (head >> 4) acBounds[head & 3] = value
    else dcBounds[head & 3] = [value & 15, value >> 4]
  }
}

interface ScanHeader {
  readonly parts: readonly ScanComponent[]
  readonly range: ScanRange
}

function readScanHeader(frame: JpegFrame, data: Uint8Array): ScanHeader | null {
  const count = data[0] ?? 0
  if (count < 1 || count > 4 || data.length < 4 + count * 2) return null
  const parts: ScanComponent[] = []
  for (let i = 0; i < count; i++) {
    const [id, tables] = data.subarray(1 + i * 2)
    const component = frame.components.find((candidate) => candidate.id === id)
    // Naming a component twice, or one that the frame lacks, makes the whole scan header unusable.
    if (!component || parts.some((part) => part.component === component)) return null
    const [dcIndex, acIndex] = [(tables! >> 4) & 3, tables! & 3]
    // New objects for every scan, so the DC prediction starts from 0 each time.
    parts.push({ component, dcIndex, acIndex, previousDc: 0, dcContext: 0 })
  }
  const range = readRange(frame, data.subarray(1 + count * 2), count)
  return range && { parts, range }
}

function readRange(frame: JpegFrame, data: Uint8Array, components: number): ScanRange | null {
  // A sequential scan brings whole blocks, so its three range bytes are not looked at.
  if (!frame.isProgressive) return { kind: "whole", start: 0, end: 63, low: 0 }
  const [start, end, bits] = data as unknown as readonly [number, number, number]
  const low = bits & 15
  // The high half is 0 for the first pass over these coefficients: 0x01 is a first pass down to
  // bit 1, 0x10 a later one that adds bit 0.
  const isFirst = bits >> 4 === 0
  if (low > 13) return null
  // A scan that starts at 0 is read as DC only, whatever end it names.
  if (start === 0) return { kind: isFirst ? "dc" : "dc-bit", start, end: 0, low }
  // Only the first coefficients of several components can share a scan.
  if (components > 1 || start > end || end > 63) return null
  return { kind: isFirst ? "ac" : "ac-bit", start, end, low }
}

function decodeScan(
  bytes: Uint8Array,
  at: number,
  frame: JpegFrame,
  { parts, range }: ScanHeader,
  settings: Settings
): void {
  // If the table has not been sent yet, `quant` stays null and a later scan of the component tries
  // again.
  for (const { component } of parts)
    component.quant ??= settings.quant[component.quantIndex] ?? null
  const { dcTables, acTables, dcBounds, acBounds } = settings
  const reader = frame.isArithmetic
    ? new ArithmeticReader(bytes, at, { dc: dcBounds, ac: acBounds }, range)
    : new HuffmanReader(bytes, at, dcTables, acTables, range)
  readScan(frame, parts, reader, settings.restartInterval)
}

/**
 * Chooses how components become colours. Four without an Adobe segment are plain inks; with one,
 * transform 2 means ycck and any other value inverted inks. Three are ycc unless the file is not
 * JFIF and either the transform is 0 or, with none given, the ids spell RGB.
 */
function colorsOf({ components }: JpegFrame, { isJfif, transform }: Settings): JpegColors {
  if (components.length === 1) return "grey"
  if (components.length === 4) {
    if (transform === null) return "cmyk"
    return transform === 2 ? "ycck" : "inverted-cmyk"
  }
  const areNamedRgb = String.fromCharCode(...components.map(({ id }) => id)) === "RGB"
  return !isJfif && (transform === 0 || (transform === null && areNamedRgb)) ? "rgb" : "ycc"
}
