import { writeRgb } from "../colour/writeRgb.ts"

/** How a ternary raster operation is carried out. */
export type Rop3Plan =
  | { readonly kind: "copy" }
  | { readonly kind: "noop" }
  | { readonly kind: "invert-dest" }
  | { readonly kind: "solid"; readonly color: "black" | "white" }
  | {
      readonly kind: "ternary"
      /** The number of the Boolean function of pattern, source and destination. */
      readonly index: number
      readonly operands: { readonly usesP: boolean; readonly usesS: boolean }
    }

/** A colour, or the colour at each surface pixel. */
export type PatternOperand = number | ((x: number, y: number) => number)

export function classifyRop3(rop: number): Rop3Plan {
  const index = (rop >>> 16) & 255
  switch (index) {
    case 0xcc:
      return { kind: "copy" }
    case 0x00:
      return { kind: "solid", color: "black" }
    case 0xff:
      return { kind: "solid", color: "white" }
    case 0xaa:
      return { kind: "noop" }
    case 0x55:
      return { kind: "invert-dest" }
    default:
      return { kind: "ternary", index, operands: operandsOf(index) }
  }
}

/** A function reads an operand when flipping that changes its value for some of the others. */
export function operandsOf(index: number): { readonly usesP: boolean; readonly usesS: boolean } {
  return {
    usesP: ((index >> 4) & 0x0f) !== (index & 0x0f),
    usesS: ((index >> 2) & 0x33) !== (index & 0x33)
  }
}

/** Carries out the function on every pixel of `dst`, whose first lies at the origin on the surface. */
export function applyRop3(
  dst: Uint8ClampedArray,
  width: number,
  src: Uint8Array | Uint8ClampedArray | null,
  pattern: PatternOperand | null,
  index: number,
  originX: number,
  originY: number
): void {
  for (let at = 0, i = 0; at < dst.length; at += 4, i++) {
    const d = (dst[at]! << 16) | (dst[at + 1]! << 8) | dst[at + 2]!
    const s = src ? (src[at]! << 16) | (src[at + 1]! << 8) | src[at + 2]! : 0
    const p =
      typeof pattern === "function"
        ? pattern(originX + (i % width), originY + Math.floor(i / width))
        : (pattern ?? 0)
    writeRgb(dst, at, combineBits(index, p, s, d))
  }
}

/** One pixel of the function: pattern, source and destination bit by bit. */
export function combineBits(index: number, p: number, s: number, d: number): number {
  let result = 0
  for (let term = 0; term < 8; term++) {
    if (!(index & (1 << term))) continue
    result |= (term & 4 ? p : ~p) & (term & 2 ? s : ~s) & (term & 1 ? d : ~d)
  }
  return result & 0xffffff
}
