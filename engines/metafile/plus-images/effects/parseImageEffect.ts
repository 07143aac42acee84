import type { DecodedPicture } from "../../codecs/DecodedPicture.ts"
import { applySharpen, effectBlur, type BlurRegion } from "./blur.ts"
import {
  applyChannelTables,
  applyColorMatrix,
  applyHueSaturationLightness,
  hueLevel
} from "./colorEffects.ts"
import { CURVE, curveAdjustmentLut } from "./curveTables.ts"
import { applyRedEyeCorrection } from "./redEye.ts"

/** What an EMF+ record said shall happen to the image that is drawn next. */
export interface ImageEffect {
  /** Pixels that the image grows by on each side. */
  readonly margin: number
  /** Only the region is drawn afterwards. The result has the margin around it. */
  apply(picture: DecodedPicture, region: BlurRegion | null): DecodedPicture
}

type Pixels = DecodedPicture["data"]
type ChannelTables = readonly (Uint8Array | null)[]
type Parser = (view: DataView, at: number, size: number) => ImageEffect | null

/** The GUID at a place as text, in lower case. */
export function readGuid(view: DataView, off: number): string {
  const rest = Array.from({ length: 8 }, (_, i) => hex(view.getUint8(off + 8 + i), 2)).join("")
  const groups = [
    hex(view.getUint32(off, true), 8),
    hex(view.getUint16(off + 4, true), 4),
    hex(view.getUint16(off + 6, true), 4),
    rest.slice(0, 4),
    rest.slice(4)
  ]
  return groups.join("-")
}

function hex(value: number, digits: number): string {
  return value.toString(16).padStart(digits, "0")
}

/** The effect in the data of a record: its GUID, the size of its settings, and these. */
export function parseImageEffect(view: DataView, off: number, size: number): ImageEffect | null {
  if (size < 20) return null
  const length = Math.min(view.getUint32(off + 16, true), size - 20)
  return parsers[readGuid(view, off)]?.(view, off + 20, length) ?? null
}

const parsers: Partial<Record<string, Parser>> = {
  // Blur: radius, and whether the image grows by its soft edges.
  "633c80a4-1843-482b-9ef2-be2834c5fdd4": (view, at, size) => {
    if (size < 8) return null
    const radius = between(view.getFloat32(at, true), 0, 255)
    return blurEffect(radius, view.getUint32(at + 4, true) !== 0)
  },
  // Sharpen: radius and amount.
  "63cbf3ee-c526-402c-8f71-62c540bf5142": (view, at, size) => {
    if (size < 8) return null
    const radius = between(view.getFloat32(at, true), 0, 255)
    const amount = between(view.getFloat32(at + 4, true), 0, 100)
    return sameSize((data, width, height) =>
      straighten(applySharpen(premultiply(data), width, height, radius, amount))
    )
  },
  // Colour matrix.
  "718f2615-7933-40e3-a511-5f68fe14dd74": (view, at, size) => {
    if (size < 100) return null
    const matrix = Array.from({ length: 25 }, (_, i) => view.getFloat32(at + i * 4, true) || 0)
    return sameSize((data) => applyColorMatrix(data, matrix))
  },
  // Colour lookup table: blue, green, red, alpha.
  "a7ce72a9-0f7f-40d7-b3cc-d0c02d5c3212": (view, at, size) => {
    if (size < 1024) return null
    const table = (index: number) =>
      new Uint8Array(view.buffer, view.byteOffset + at + index * 256, 256)
    return tablesEffect([table(2), table(1), table(0), table(3)])
  },
  // Brightness and contrast.
  "d3a1dbe1-8ec4-4c17-9f4c-ea97ad1c343d": numbers(2, (brightness, contrast) => {
    const levels = curveAdjustmentLut(CURVE.contrast, contrast)!
    return sameTable(levels.map((level) => between(level + brightness, 0, 255)))
  }),
  // Colour balance: from cyan to red, magenta to green, yellow to blue.
  "537e597d-251e-48da-9664-29ca496b70f8": numbers(3, (...balance) =>
    tablesEffect([...balance.map((value) => curveAdjustmentLut(CURVE.midtone, value)), null])
  ),
  // Colour curve: adjustment, channel (0 for all) and intensity.
  "dd6a0022-58e4-4a67-9d9b-d48eb881a53d": numbers(3, (adjustment, channel, intensity) => {
    const table = curveAdjustmentLut(adjustment, intensity)
    if (!table || channel === 0) return table && sameTable(table)
    return tablesEffect([1, 2, 3].map((own) => (own === channel ? table : null)))
  }),
  // Hue, saturation and lightness.
  "8b2dd6c3-eb07-4d87-a5f0-7108e26a9c5f": numbers(3, (...values) => {
    const [hue, saturation, lightness] = [
      between(values[0]!, -180, 180),
      between(values[1]!, -100, 100),
      between(values[2]!, -100, 100)
    ]
    return sameSize((data) => applyHueSaturationLightness(data, hue, saturation, lightness))
  }),
  // Levels: what becomes white, the middle, and what becomes black.
  "99c354ec-2a31-4f3a-8c34-17a803b33a25": numbers(3, (highlight, midtone, shadow) => {
    const [white, black] = [between(highlight, 0, 100) / 100, between(shadow, 0, 100) / 100]
    const middle = curveAdjustmentLut(CURVE.midtone, midtone)!
    return sameTable(
      middle.map((_, level) => {
        const part = (level / 255 - black) / Math.max(1 / 255, white - black)
        return middle[Math.round(between(part, 0, 1) * 255)]!
      })
    )
  }),
  // Tint: a hue in degrees, and how much of it comes or goes.
  "1077af00-2848-4441-9489-44ad4c2d7a2c": numbers(2, (hue, amount) =>
    tablesEffect(
      [0, 1, 2].map((channel) => {
        const share = hueLevel(hue / 60, channel) - 0.5
        return curveAdjustmentLut(CURVE.midtone, between(amount, -100, 100) * share)
      })
    )
  ),
  // Red eyes: a count of areas, and these.
  "74d29d05-69a4-4266-9549-3cc52836b632": (view, at, size) => {
    if (size < 4) return null
    const count = Math.min(MOST_EYES, view.getUint32(at, true), (size - 4) >> 4)
    const areas = Array.from({ length: count }, (_, index) => {
      const side = (number: number) => view.getInt32(at + 4 + index * 16 + number * 4, true)
      return { left: side(0), top: side(1), right: side(2), bottom: side(3) }
    })
    return sameSize((data, width, height) => applyRedEyeCorrection(data, width, height, areas))
  }
}

const MOST_EYES = 100

/** For settings that are whole numbers in a row. */
function numbers(
  count: number,
  make: (...values: readonly number[]) => ImageEffect | null
): Parser {
  return (view, at, size) =>
    size < count * 4
      ? null
      : make(...Array.from({ length: count }, (_, i) => view.getInt32(at + i * 4, true)))
}

function between(value: number, lowest: number, highest: number): number {
  return Math.min(highest, Math.max(lowest, value || 0))
}

function sameSize(change: (data: Pixels, width: number, height: number) => Pixels): ImageEffect {
  return {
    margin: 0,
    apply: ({ data, width, height }) => ({
      kind: "rgba",
      data: change(data, width, height),
      width,
      height
    })
  }
}

function tablesEffect(tables: ChannelTables): ImageEffect {
  return sameSize((data) => applyChannelTables(data, tables))
}

function sameTable(table: Uint8Array): ImageEffect {
  return tablesEffect([table, table, table])
}

function blurEffect(radius: number, expands: boolean): ImageEffect {
  const margin = expands ? Math.ceil(radius) : 0
  return {
    margin,
    apply: (picture, region) => {
      const { data, width, height } = addMargin(picture, margin)
      const blurred = effectBlur(
        premultiply(data),
        width,
        height,
        radius,
        expands ? null : region,
        expands
      )
      return { kind: "rgba", data: straighten(blurred), width, height }
    }
  }
}

function addMargin(picture: DecodedPicture, margin: number): DecodedPicture {
  if (margin === 0) return picture
  const width = picture.width + 2 * margin
  const height = picture.height + 2 * margin
  const data = new Uint8Array(width * height * 4)
  for (let y = 0; y < picture.height; y++) {
    const row = picture.data.subarray(y * picture.width * 4, (y + 1) * picture.width * 4)
    data.set(row, ((y + margin) * width + margin) * 4)
  }
  return { kind: "rgba", data, width, height }
}

function premultiply(data: Pixels): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(data)
  for (let at = 0; at < out.length; at += 4) {
    const alpha = out[at + 3]!
    if (alpha === 255) continue
    for (let i = at; i < at + 3; i++) out[i] = (out[i]! * alpha) / 255
  }
  return out
}

function straighten(data: ArrayLike<number>): Uint8ClampedArray<ArrayBuffer> {
  const out = new Uint8ClampedArray(data.length)
  for (let at = 0; at < out.length; at += 4) {
    const alpha = data[at + 3]!
    if (alpha === 0) continue
    for (let i = at; i < at + 3; i++) out[i] = (data[i]! * 255) / alpha
    out[at + 3] = alpha
  }
  return out
}
