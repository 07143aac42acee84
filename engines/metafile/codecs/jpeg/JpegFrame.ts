/** What the frame header of a JPEG says, and the coefficients that its scans fill in. */
export interface JpegFrame {
  readonly width: number
  readonly height: number
  readonly isProgressive: boolean
  readonly isArithmetic: boolean
  /** Blocks of the smallest unit that holds all components, over the widest of them. */
  readonly mcusAcross: number
  readonly mcusDown: number
  readonly maxH: number
  readonly maxV: number
  readonly components: readonly JpegComponent[]
}

export interface JpegComponent {
  readonly id: number
  /** Blocks in one unit, across and down. */
  readonly h: number
  readonly v: number
  readonly quantIndex: number
  /** Taken when the first scan of the component begins; later tables may replace it. */
  quant: Uint16Array | null
  /** Samples that belong to the picture. */
  readonly width: number
  readonly height: number
  /** Blocks in a row of `coef`, with those that only fill the last unit. */
  readonly blocksAcross: number
  readonly blocksDown: number
  /** 64 a block, in natural order. */
  readonly coef: Int16Array
}

/** The settings of one scan: which coefficients it brings, and which of their bits. */
export interface ScanRange {
  /** All of a block; the first bits of its mean or of its other coefficients; one more bit of these. */
  readonly kind: "whole" | "dc" | "dc-bit" | "ac" | "ac-bit"
  readonly start: number
  readonly end: number
  /** The place of the lowest bit that the scan brings. */
  readonly low: number
}

/** A component in a scan, with its tables and what its last block left behind. */
export interface ScanComponent {
  readonly component: JpegComponent
  readonly dcIndex: number
  readonly acIndex: number
  previousDc: number
  dcContext: number
}

/** Reads the coded data of a scan block by block. */
export interface BlockReader {
  /** Reads the next block into the coefficients from `at` on. */
  readBlock(component: ScanComponent, at: number): void
  /** True when the data ended, or makes no sense any more, until the next restart. */
  readonly isLost: boolean
  /** Goes on behind the next restart marker. False when none comes. */
  restart(): boolean
}

const MOST_PIXELS = 1 << 25

/** Reads a frame header; null for what cannot be decoded. */
export function readFrame(data: Uint8Array, marker: number): JpegFrame | null {
  if (data.length < 6 || data[0] !== 8) return null
  const height = (data[1]! << 8) | data[2]!
  const width = (data[3]! << 8) | data[4]!
  const count = data[5]!
  if (width === 0 || height === 0 || width * height > MOST_PIXELS) return null
  if ((count !== 1 && count !== 3 && count !== 4) || data.length < 6 + count * 3) return null
  const parts = Array.from({ length: count }, (_, index) => {
    const [id, factors, quantIndex] = data.subarray(6 + index * 3)
    // A single component has no other to be measured against.
    const [h, v] = count === 1 ? [1, 1] : [factors! >> 4, factors! & 15]
    return { id: id!, h, v, quantIndex: quantIndex! & 3 }
  })
  if (parts.some(({ h, v }) => h < 1 || h > 4 || v < 1 || v > 4)) return null
  const maxH = Math.max(...parts.map(({ h }) => h))
  const maxV = Math.max(...parts.map(({ v }) => v))
  const mcusAcross = Math.ceil(width / (8 * maxH))
  const mcusDown = Math.ceil(height / (8 * maxV))
  return {
    width,
    height,
    isProgressive: marker === 0xc2 || marker === 0xca,
    isArithmetic: marker >= 0xc9,
    mcusAcross,
    mcusDown,
    maxH,
    maxV,
    components: parts.map(({ id, h, v, quantIndex }) => {
      const [blocksAcross, blocksDown] = [mcusAcross * h, mcusDown * v]
      return {
        id,
        h,
        v,
        quantIndex,
        quant: null,
        width: Math.ceil((width * h) / maxH),
        height: Math.ceil((height * v) / maxV),
        blocksAcross,
        blocksDown,
        coef: new Int16Array(blocksAcross * blocksDown * 64)
      }
    })
  }
}
