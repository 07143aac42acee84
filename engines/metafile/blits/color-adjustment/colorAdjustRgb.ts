/*
 * Changes packed colours in place by a GDI colour adjustment. A mapper built once for each call
 * first applies light, colourfulness and tint to the three channels together, then sends each
 * channel through its own curve table. Either stage falls away when the adjustment has no part for
 * it, and results are remembered by colour.
 */
import {
  CA_LOG_FILTER,
  CA_NEGATIVE,
  isIdentityColorAdjustment,
  splitColorAdjustment,
  type ColorAdjustment
} from "../../replay/ColorAdjustment.ts"
import { adjustChroma, chromaTieTable, tieOf, toByte } from "./chroma.ts"
import { illuminantCube, lookupIlluminant } from "./illuminants.ts"

const MOST_REMEMBERED = 65_536

/** Adjusts colours of three bytes each where they are. */
export function colorAdjustRgb(
  rgbs: Uint8Array | Uint8ClampedArray,
  ca: ColorAdjustment | null | undefined
): void {
  if (!ca || isIdentityColorAdjustment(ca)) return
  const map = colorAdjustmentMapper(ca)
  // Pictures repeat their colours.
  const known = new Map<number, number>()
  for (let i = 0; i < rgbs.length; i += 3) {
    const rgb = (rgbs[i]! << 16) | (rgbs[i + 1]! << 8) | rgbs[i + 2]!
    // Black is 0 and a valid result, so `??` is needed here; `||` would compute it again each
    // time.
    const result = known.get(rgb) ?? map(rgb)
    // Once full, the map stops growing, and colours it lacks are computed at each occurrence.
    if (known.size < MOST_REMEMBERED) known.set(rgb, result)
    rgbs[i] = result >> 16
    rgbs[i + 1] = (result >> 8) & 255
    rgbs[i + 2] = result & 255
  }
}

/** From a 0xRRGGBB colour to another. */
function colorAdjustmentMapper(ca: ColorAdjustment): (rgb: number) => number {
  const { palette, curves } = splitColorAdjustment(ca)
  const cube = palette && illuminantCube(palette.illuminant)
  const ties = palette && chromaTieTable(palette)
  const tables = curves && curveTables(curves)
  return (rgb) => {
    let bytes = [rgb >> 16, (rgb >> 8) & 255, rgb & 255]
    if (palette) {
      const before = bytes
      const [r = 0, g = 0, b = 0] = before.map((value) => value / 255)
      const seen = cube ? lookupIlluminant(cube, r, g, b) : [r, g, b]
      // Ties exist only for illuminants 0 and 6, which have no cube. Both sides then start from
      // the same colour, and the sum stays within 0 to 255.
      bytes = adjustChroma(seen, palette).map(
        (value, channel) => toByte(value) + (ties ? tieOf(ties, before, channel) : 0)
      )
    }
    if (tables) bytes = bytes.map((value, channel) => tables[channel]![value]!)
    return (bytes[0]! << 16) | (bytes[1]! << 8) | bytes[2]!
  }
}

/** What becomes of each value of red, green and blue. */
function curveTables(ca: ColorAdjustment): readonly Uint8Array[] {
  const { referenceBlack, referenceWhite, contrast, brightness, flags } = ca
  const black = referenceBlack / 10_000
  const range = referenceWhite / 10_000 - black
  // Contrast 50 doubles the slope around middle grey, and -50 halves it.
  const steepness = 2 ** (contrast / 50)
  return [ca.redGamma, ca.greenGamma, ca.blueGamma].map((gamma) =>
    Uint8Array.from({ length: 256 }, (_, value) => {
      const within = Math.min(1, Math.max(0, (value / 255 - black) / range))
      // A gamma of 10,000 changes nothing; 20,000 takes the square root.
      let level = within ** (10_000 / gamma)
      if (flags & CA_LOG_FILTER) level = Math.log10(1 + 9 * level)
      level = (level - 0.5) * steepness + 0.5 + brightness / 200
      // The negative comes last, after brightness, and `toByte` clamps what contrast has pushed
      // beyond the ends.
      return toByte(flags & CA_NEGATIVE ? 1 - level : level)
    })
  )
}
