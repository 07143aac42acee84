import type { MonoBits } from "../codecs/decodeMonoBits.ts"

/** A colour as metafiles store it: 0x00BBGGRR, or a palette index, as the top byte says. */
export type ColorRef = number

export type GdiObject = GdiPen | GdiBrush | GdiFont | GdiRegion | GdiPalette | GdiOther

export interface GdiPen {
  readonly kind: "pen"
  readonly style: number
  readonly width: number
  readonly color: ColorRef
  /** Made by a record for extended pens, whose style also tells caps and joins. */
  readonly extended?: boolean
  /** Dash lengths of a user-styled pen. */
  readonly userStyle?: readonly number[]
}

export interface GdiBrush {
  readonly kind: "brush"
  readonly style: number
  readonly color: ColorRef
  readonly hatch: number
  readonly pattern?: BrushPattern | null
}

export interface GdiFont {
  readonly kind: "font"
  readonly font: LogFont
}

export interface LogFont {
  readonly height: number
  readonly weight: number
  readonly italic: boolean
  readonly underline: boolean
  readonly strikeOut: boolean
  readonly family: string
  readonly escapementTenthDeg?: number
  readonly details: FontDetails
}

/** The rest of a LOGFONT. */
export interface FontDetails {
  readonly width: number
  readonly charSet: number
  readonly pitchAndFamily: number
  readonly quality: number
}

export interface GdiRegion {
  readonly kind: "region"
  readonly rects: readonly (readonly [left: number, top: number, right: number, bottom: number])[]
}

export interface GdiPalette {
  readonly kind: "palette"
  /** Red in the low byte, then green, blue and the flags. */
  readonly entries: number[]
}

/** Keeps the slot of an object that could not be read. */
export interface GdiOther {
  readonly kind: "other"
}

export type BrushPattern =
  | { readonly kind: "hatch"; readonly hatch: number }
  | ({ readonly kind: "mono" } & MonoBits)
  | {
      readonly kind: "bitmap"
      /** Decodes it when first asked: most brushes never paint. Null for one that cannot be read. */
      readonly tile: () => PixelTile | null
    }

/** One 0xRRGGBB number a pixel, top row first. */
export interface PixelTile {
  readonly width: number
  readonly height: number
  readonly rgb: Int32Array
}
