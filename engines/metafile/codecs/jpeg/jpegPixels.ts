import type { DecodedPicture } from "../DecodedPicture.ts"
import { cmykToRgb } from "./cmykToRgb.ts"
import { idctBlock } from "./idctBlock.ts"
import type { JpegComponent, JpegFrame } from "./JpegFrame.ts"

/** What the components of a picture are. Print programs store their inks inverted. */
export type JpegColors = "grey" | "rgb" | "ycc" | "cmyk" | "inverted-cmyk" | "ycck"

/** Turns the coefficients of all components into pixels. */
export function jpegPixels(frame: JpegFrame, colors: JpegColors): DecodedPicture {
  const { width, height } = frame
  const data = new Uint8Array(width * height * 4)
  const planes = frame.components.map((component) => new Plane(component, frame))
  const rows = planes.map(({ row }) => row)
  const writeRow = rowWriters[colors]
  for (let y = 0; y < height; y++) {
    for (const plane of planes) plane.readRow(y)
    writeRow(data.subarray(y * width * 4, (y + 1) * width * 4), rows)
  }
  return { kind: "rgba", data, width, height }
}

/** Writes a row of pixels from one row of each component. */
type RowWriter = (out: Uint8Array, rows: readonly Uint8Array[]) => void

const rowWriters: Readonly<Record<JpegColors, RowWriter>> = {
  grey: (out, [grey]) => writeRgb(out, grey!, grey!, grey!),
  rgb: (out, [red, green, blue]) => writeRgb(out, red!, green!, blue!),
  ycc: (out, [y, cb, cr]) => writeYcc(out, y!, cb!, cr!),
  cmyk: (out, [c, m, y, k]) => {
    for (let x = 0, to = 0; to < out.length; x++, to += 4) {
      cmykToRgb(c![x]!, m![x]!, y![x]!, k![x]!, out, to)
      out[to + 3] = 255
    }
  },
  "inverted-cmyk": (out, [c, m, y, k]) => {
    for (let x = 0, to = 0; to < out.length; x++, to += 4) {
      cmykToRgb(255 - c![x]!, 255 - m![x]!, 255 - y![x]!, 255 - k![x]!, out, to)
      out[to + 3] = 255
    }
  },
  ycck: (out, [y, cb, cr, k]) => {
    // Unlike black, the other three come out as the inks themselves.
    writeYcc(out, y!, cb!, cr!)
    for (let x = 0, to = 0; to < out.length; x++, to += 4) {
      cmykToRgb(out[to]!, out[to + 1]!, out[to + 2]!, 255 - k![x]!, out, to)
    }
  }
}

function writeRgb(out: Uint8Array, red: Uint8Array, green: Uint8Array, blue: Uint8Array): void {
  for (let x = 0, to = 0; to < out.length; x++, to += 4) {
    out[to] = red[x]!
    out[to + 1] = green[x]!
    out[to + 2] = blue[x]!
    out[to + 3] = 255
  }
}

/** Brightness and two colour differences, in 16 bits of fraction. */
function writeYcc(out: Uint8Array, y: Uint8Array, cb: Uint8Array, cr: Uint8Array): void {
  for (let x = 0, to = 0; to < out.length; x++, to += 4) {
    const light = (y[x]! << 16) + 0x8000
    const blue = cb[x]! - 128
    const red = cr[x]! - 128
    out[to] = toByte((light + 91_881 * red) >> 16)
    out[to + 1] = toByte((light - 22_554 * blue - 46_802 * red) >> 16)
    out[to + 2] = toByte((light + 116_130 * blue) >> 16)
    out[to + 3] = 255
  }
}

function toByte(value: number): number {
  return value < 0 ? 0 : value > 255 ? 255 : value
}

/** The samples of a component, which are blended where there are fewer of them than pixels. */
class Plane {
  /** The row that was read last, one sample a pixel. */
  readonly row: Uint8Array
  readonly #samples: Uint8Array
  readonly #stride: number
  readonly #across: Steps | null
  readonly #down: Steps | null
  /** The samples of a row, blended from the rows above and below it, times 256. */
  readonly #mixed: Int32Array

  constructor(component: JpegComponent, { width, height, maxH, maxV }: JpegFrame) {
    this.row = new Uint8Array(width)
    this.#stride = component.blocksAcross * 8
    this.#samples = readSamples(component)
    this.#mixed = new Int32Array(component.width)
    const isWhole = component.h === maxH && component.v === maxV
    this.#across = isWhole ? null : stepsBetween(width, component.width, component.h / maxH)
    this.#down = isWhole ? null : stepsBetween(height, component.height, component.v / maxV)
  }

  readRow(y: number): void {
    const samples = this.#samples
    if (!this.#across || !this.#down) {
      this.row.set(samples.subarray(y * this.#stride, y * this.#stride + this.row.length))
      return
    }
    const above = this.#down.first[y]! * this.#stride
    const below = this.#down.second[y]! * this.#stride
    const lower = this.#down.weight[y]!
    const mixed = this.#mixed
    for (let i = 0; i < mixed.length; i++) {
      mixed[i] = samples[above + i]! * (256 - lower) + samples[below + i]! * lower
    }
    const { first, second, weight } = this.#across
    const { row } = this
    for (let x = 0; x < row.length; x++) {
      const left = mixed[first[x]!]!
      row[x] = (left * 256 + (mixed[second[x]!]! - left) * weight[x]! + 0x8000) >> 16
    }
  }
}

/** For each pixel the two samples around it, and how much of 256 the second one counts. */
interface Steps {
  readonly first: Int32Array
  readonly second: Int32Array
  readonly weight: Int32Array
}

function stepsBetween(pixels: number, samples: number, scale: number): Steps {
  const centre = (pixel: number) => (pixel + 0.5) * scale - 0.5
  const clamp = (sample: number) => Math.min(samples - 1, Math.max(0, sample))
  const fill = (value: (centre: number) => number) =>
    Int32Array.from({ length: pixels }, (_, pixel) => value(centre(pixel)))
  return {
    first: fill((at) => clamp(Math.floor(at))),
    second: fill((at) => clamp(Math.floor(at) + 1)),
    weight: fill((at) => Math.round((at - Math.floor(at)) * 256))
  }
}

function readSamples({ blocksAcross, blocksDown, coef, quant }: JpegComponent): Uint8Array {
  const samples = new Uint8Array(blocksAcross * blocksDown * 64)
  const ws = new Int32Array(64)
  const stride = blocksAcross * 8
  for (let block = 0; block < blocksAcross * blocksDown; block++) {
    const x = block % blocksAcross
    const to = (block - x) * 64 + x * 8
    idctBlock(coef, block * 64, quant ?? ones, samples, to, stride, ws)
  }
  return samples
}

const ones = new Uint16Array(64).fill(1)
