import type { Emu, OoxmlAngle, OoxmlPercent, SourceColor } from "../../../office-files/index.ts"
import type { RawSidecar } from "../origin/RawSidecar.ts"
import type { BlipEffects } from "./BlipEffects.ts"
import type { RectangleAlignment } from "./RectangleAlignment.ts"

export type SourceFill =
  | { readonly kind: "none" }
  | { readonly kind: "solid"; readonly color: SourceColor }
  | SourceGradientFill
  | SourceImageFill
  | {
      readonly kind: "pattern"
      readonly preset: string
      readonly foregroundColor: SourceColor
      readonly backgroundColor: SourceColor
    }
  /** The fill of the nearest group around that has one. */
  | { readonly kind: "group" }
  /** What the slide's background has there, as if the shape were a hole in all that lies below it. */
  | { readonly kind: "background" }
  | { readonly kind: "raw"; readonly raw: RawSidecar }

export type SourceGradientFill = SourceLinearGradient | SourceRadialGradient

export interface SourceLinearGradient {
  readonly kind: "gradient"
  readonly gradientType: "linear"
  readonly stops: readonly GradientStop[]
  readonly angle: OoxmlAngle
}

export interface SourceRadialGradient {
  readonly kind: "gradient"
  readonly gradientType: "radial"
  readonly stops: readonly GradientStop[]
  /** Fractions of the box. */
  readonly centerX: number
  readonly centerY: number
}

/** Lists of stops are sorted by position. */
export interface GradientStop {
  /** 0 is the start and 1 the end; not clamped. */
  readonly position: number
  readonly color: SourceColor
}

/** Has at least one of the two pictures. */
export interface SourceImageFill {
  readonly kind: "image"
  readonly blipRelationshipId?: string
  readonly svgBlipRelationshipId?: string
  /** Absent when the picture is stretched. */
  readonly tile?: ImageFillTile
  readonly crop?: ImageCrop
  readonly stretch?: StretchRectangle
  readonly blipEffects?: BlipEffects
}

export interface ImageFillTile {
  readonly tx: Emu
  readonly ty: Emu
  /** 1 is the picture's own size. */
  readonly sx: number
  readonly sy: number
  readonly flip: "none" | "x" | "y" | "xy"
  readonly align: RectangleAlignment
}

/** What is cut away on each side; a negative value extends the picture. */
export interface ImageCrop {
  readonly left?: OoxmlPercent
  readonly top?: OoxmlPercent
  readonly right?: OoxmlPercent
  readonly bottom?: OoxmlPercent
}

/** Where a picture lies in its box: insets as fractions of the box, negative ones reach beyond it. */
export interface StretchRectangle {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}
