/*
 * Writes a whole JPEG: the header segments first, then one scan with all three components. Pixels
 * are blended onto the background and split into brightness and colour planes; each block is then
 * sampled, transformed, quantized and written as Huffman codes. The quantization and Huffman
 * tables in the header are the ones the scan uses, so a change to either side must reach both. The
 * block buffers are reused for every block, and each component carries its last DC value on to its
 * next block.
 */
import { BitWriter } from "./BitWriter.ts"
import {
  CHROMA_AC,
  CHROMA_DC,
  CHROMA_QUANT,
  LUMA_AC,
  LUMA_DC,
  LUMA_QUANT,
  ZIGZAG,
  type HuffmanSpec
} from "./jpegTables.ts"

export interface JpegOptions {
  /** From 1 to 100. */
  readonly quality?: number | undefined
  /** Red, green and blue under transparent pixels. */
  readonly background?: readonly [number, number, number] | undefined
  /** "4:4:4" keeps all colours, "4:2:0" a quarter of them. */
  readonly chromaSubsampling?: "4:4:4" | "4:2:0" | undefined
}

const DEFAULT_QUALITY = 90

interface HuffmanCodes {
  readonly code: Uint16Array
  readonly size: Uint8Array
}

interface Plane {
  readonly samples: Float64Array
  readonly width: number
  readonly height: number
}

/** A baseline JPEG file of straight-alpha RGBA pixels. */
export function encodeJpeg(
  pixels: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number,
  { quality = DEFAULT_QUALITY, background, chromaSubsampling = "4:2:0" }: JpegOptions = {}
): Uint8Array {
  const step = chromaSubsampling === "4:2:0" ? 2 : 1
  const luma = scaledQuant(LUMA_QUANT, quality)
  const chroma = scaledQuant(CHROMA_QUANT, quality)
  const w = new BitWriter()
  const segment = (marker: number, data: readonly number[]) => {
    // The length counts its own two bytes but not the marker.
    for (const byte of [0xff, marker, (data.length + 2) >> 8, (data.length + 2) & 255, ...data]) {
      w.byte(byte)
    }
  }
  w.byte(0xff)
  w.byte(0xd8)
  segment(0xe0, [0x4a, 0x46, 0x49, 0x46, 0, 1, 1, 0, 0, 1, 0, 1, 0, 0])
  // The file stores the tables in zigzag order, while luma and chroma themselves stay in row order
  // for fdctQuantize.
  segment(0xdb, [0, ...ZIGZAG.map((n) => luma[n]!), 1, ...ZIGZAG.map((n) => chroma[n]!)])
  const size = [height >> 8, height & 255, width >> 8, width & 255]
  // The sampling factors share a byte: 2 * 17 is 0x22, two by two for brightness, and 17 is 0x11
  // for each colour plane.
  segment(0xc0, [8, ...size, 3, 1, step * 17, 0, 2, 17, 1, 3, 17, 1])
  const tables = [LUMA_DC, LUMA_AC, CHROMA_DC, CHROMA_AC]
  // The order of the tables matters, as the index gives each its label: 0x00, 0x10, 0x01 and 0x11,
  // with DC or AC in the high half and the table number in the low half.
  segment(
    0xc4,
    tables.flatMap(({ bits, values }, index) =>
      [((index & 1) << 4) | (index >> 1)].concat(bits, values)
    )
  )
  segment(0xda, [3, 1, 0, 2, 0x11, 3, 0x11, 0, 63, 0])
  writeScan(w, toPlanes(pixels, width, height, background ?? [255, 255, 255]), step, luma, chroma)
  // The end marker must start on a byte boundary, so the bits of the scan are finished first. This
  // result is dropped; the last call gives the file.
  w.finish()
  w.byte(0xff)
  w.byte(0xd9)
  return w.finish()
}

/** The usual scale: 50 keeps the table, 100 makes it all ones. */
function scaledQuant(table: readonly number[], quality: number): readonly number[] {
  const q = Math.min(100, Math.max(1, quality))
  // Quality 90 gives a scale of 20, which turns 16 into 3; quality 25 gives 200 and turns it into
  // 32. The lower limit of 1 prevents a division by zero, and the upper one keeps entries to a
  // byte.
  const scale = q < 50 ? 5000 / q : 200 - 2 * q
  return table.map((value) => Math.min(255, Math.max(1, Math.floor((value * scale + 50) / 100))))
}

/** Brightness and two colour differences, around zero. */
function toPlanes(
  pixels: Uint8Array | Uint8ClampedArray,
  width: number,
  height: number,
  background: readonly [number, number, number]
): readonly [Plane, Plane, Plane] {
  const plane = (): Plane => ({ samples: new Float64Array(width * height), width, height })
  const [y, cb, cr] = [plane(), plane(), plane()]
  for (let i = 0; i < width * height; i++) {
    const alpha = pixels[i * 4 + 3]! / 255
    const over = (channel: 0 | 1 | 2) =>
      pixels[i * 4 + channel]! * alpha + background[channel] * (1 - alpha)
    const [r, g, b] = [over(0), over(1), over(2)]
    // Only brightness needs the shift by 128; the weights of the colour differences add up to
    // zero, so these are centred already.
    y.samples[i] = 0.299 * r + 0.587 * g + 0.114 * b - 128
    cb.samples[i] = -0.168736 * r - 0.331264 * g + 0.5 * b
    cr.samples[i] = 0.5 * r - 0.418688 * g - 0.081312 * b
  }
  return [y, cb, cr]
}

function writeScan(
  w: BitWriter,
  [y, cb, cr]: readonly [Plane, Plane, Plane],
  step: number,
  luma: readonly number[],
  chroma: readonly number[]
): void {
  const [lumaDc, lumaAc, chromaDc, chromaAc] = [LUMA_DC, LUMA_AC, CHROMA_DC, CHROMA_AC].map(
    buildCodes
  ) as [HuffmanCodes, HuffmanCodes, HuffmanCodes, HuffmanCodes]
  const block = new Float64Array(64)
  const work = new Float64Array(64)
  const coef = new Int32Array(64)
  const previous = [0, 0, 0]
  const write = (component: 0 | 1 | 2, plane: Plane, x: number, y: number, step: number) => {
    readBlock(plane, x, y, step, block)
    fdctQuantize(block, component === 0 ? luma : chroma, coef, work)
    previous[component] = writeBlock(
      w,
      coef,
      previous[component]!,
      component === 0 ? lumaDc : chromaDc,
      component === 0 ? lumaAc : chromaAc
    )
  }
  // One round covers 8 * step pixels each way. With step 2, a picture of 20 by 20 takes four
  // rounds, each of four brightness blocks (left to right, then down) and one block for each
  // colour.
  for (let top = 0; top < y.height; top += 8 * step) {
    for (let left = 0; left < y.width; left += 8 * step) {
      for (let part = 0; part < step * step; part++) {
        write(0, y, left + 8 * (part % step), top + 8 * Math.floor(part / step), 1)
      }
      write(1, cb, left, top, step)
      write(2, cr, left, top, step)
    }
  }
}

/** Eight by eight samples, each the mean of `step` by `step`; the edge of the picture goes on outside. */
function readBlock(
  { samples, width, height }: Plane,
  left: number,
  top: number,
  step: number,
  out: Float64Array
): void {
  for (let i = 0; i < 64; i++) {
    let sum = 0
    for (let part = 0; part < step * step; part++) {
      // Past the edge the last column or row repeats: with width 10, x = 13 reads column 9.
      const x = Math.min(width - 1, left + (i & 7) * step + (part % step))
      const y = Math.min(height - 1, top + (i >> 3) * step + Math.floor(part / step))
      sum += samples[y * width + x]!
    }
    out[i] = sum / (step * step)
  }
}

/** COS[u][x] of the transform, u first. */
const COS = Float64Array.from({ length: 64 }, (_, i) => {
  const u = i >> 3
  return (u === 0 ? Math.SQRT1_2 : 1) * 0.5 * Math.cos(((2 * (i & 7) + 1) * u * Math.PI) / 16)
})

/** Transforms a block and divides by the table; the result is in zigzag order. */
export function fdctQuantize(
  block: Float64Array,
  quant: readonly number[],
  out: Int32Array,
  tmp: Float64Array
): void {
  // The transform is done along the rows and then down the columns, which takes 2 * 512 products
  // instead of 4096.
  for (let y = 0; y < 8; y++) {
    for (let u = 0; u < 8; u++) {
      let sum = 0
      for (let x = 0; x < 8; x++) sum += COS[u * 8 + x]! * block[y * 8 + x]!
      tmp[y * 8 + u] = sum
    }
  }
  for (let k = 0; k < 64; k++) {
    // k is the place in the output and n the place in the block; the table is indexed by n.
    const n = ZIGZAG[k]!
    const u = n & 7
    const v = n >> 3
    let sum = 0
    for (let y = 0; y < 8; y++) sum += COS[v * 8 + y]! * tmp[y * 8 + u]!
    out[k] = Math.round(sum / quant[n]!)
  }
}

/**
 * Codes count upward within a length and gain a zero bit for the next: with counts 0, 2, 1 they
 * are 00, 01 and 100. The decoder rebuilds them from the counts and values alone.
 */
export function buildCodes({ bits, values }: HuffmanSpec): HuffmanCodes {
  const code = new Uint16Array(256)
  const size = new Uint8Array(256)
  let next = 0
  let value = 0
  for (const [index, count] of bits.entries()) {
    for (let i = 0; i < count; i++) {
      code[values[value]!] = next++
      size[values[value++]!] = index + 1
    }
    next <<= 1
  }
  return { code, size }
}

const WHOLE_RUN = 0xf0
const END_OF_BLOCK = 0

/** Writes a block's coefficients and gives its first, from which the next block counts. */
export function writeBlock(
  w: BitWriter,
  coef: Int32Array,
  prevDc: number,
  dc: HuffmanCodes,
  ac: HuffmanCodes
): number {
  writeValue(w, dc, 0, coef[0]! - prevDc)
  let zeros = 0
  for (let k = 1; k < 64; k++) {
    const value = coef[k]!
    if (value === 0) {
      zeros++
      continue
    }
    // Long runs are written only once a nonzero value follows: 18 zeros become one code for 16 and
    // a run of 2. Zeros at the end are covered by END_OF_BLOCK, which is left out when coefficient
    // 63 is nonzero.
    for (; zeros > 15; zeros -= 16) w.bits(ac.code[WHOLE_RUN]!, ac.size[WHOLE_RUN]!)
    writeValue(w, ac, zeros, value)
    zeros = 0
  }
  if (zeros > 0) w.bits(ac.code[END_OF_BLOCK]!, ac.size[END_OF_BLOCK]!)
  return coef[0]!
}

/** The code for a run of zeros and the length of the value, then the value. */
function writeValue(w: BitWriter, codes: HuffmanCodes, zeros: number, value: number): void {
  // 5 and -5 both have length 3. Negative values are sent less one, so -5 goes out as 010, the
  // inverse of 101. Zero has length 0 and adds no bits after its code.
  const length = 32 - Math.clz32(Math.abs(value))
  const symbol = zeros * 16 + length
  w.bits(codes.code[symbol]!, codes.size[symbol]!)
  w.bits(value < 0 ? value - 1 : value, length)
}
