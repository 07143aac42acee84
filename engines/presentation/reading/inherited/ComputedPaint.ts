import type {
  Emu,
  MediaPart,
  OoxmlAngle,
  OoxmlPercent,
  ResolvedColor
} from "../../../office-files/index.ts"
import type { BiLevelEffect, BlurEffect, LumEffect } from "../paint/BlipEffects.ts"
import type { RectangleAlignment } from "../paint/RectangleAlignment.ts"
import type { ImageCrop, ImageFillTile, SourceFill, StretchRectangle } from "../paint/SourceFill.ts"
import type { SourceLine } from "../paint/SourceLine.ts"

/** `source` is the fill it was made of. The fill of a group has been put in place already. */
export type ComputedFill =
  | { readonly kind: "none"; readonly source: SourceFill }
  /** That of the slide. */
  | { readonly kind: "background"; readonly source: SourceFill }
  /** Without a colour when it didn't resolve. */
  | { readonly kind: "solid"; readonly source: SourceFill; readonly color?: ResolvedColor }
  | ComputedGradientFill
  | {
      readonly kind: "image"
      readonly source: SourceFill
      /** Absent when the package has no such picture. */
      readonly media?: MediaPart
      readonly tile?: ImageFillTile
      readonly crop?: ImageCrop
      readonly stretch?: StretchRectangle
      readonly blipEffects?: ComputedBlipEffects
    }
  | {
      readonly kind: "pattern"
      readonly source: SourceFill
      readonly preset: string
      readonly foregroundColor?: ResolvedColor
      readonly backgroundColor?: ResolvedColor
    }
  | { readonly kind: "raw"; readonly source: SourceFill }

export interface ComputedGradientFill {
  readonly kind: "gradient"
  readonly source: SourceFill
  readonly gradientType: "linear" | "radial"
  readonly stops: readonly ComputedGradientStop[]
  /** Of a linear one. */
  readonly angle?: OoxmlAngle
  /** Of a radial one, as fractions of the box. */
  readonly centerX?: number
  readonly centerY?: number
}

export interface ComputedGradientStop {
  readonly position: number
  readonly color: ResolvedColor
}

export interface ComputedOutline {
  /** Dashes, caps, joins and line ends are read from here. */
  readonly source: SourceLine
  readonly width?: Emu
  readonly fill?: ComputedFill
}

/** Scales and positions are ratios here, and angles degrees. */
export interface ComputedEffects {
  readonly outerShadow?: ComputedOuterShadow
  readonly innerShadow?: ComputedInnerShadow
  readonly glow?: { readonly radius: Emu; readonly color: ResolvedColor }
  readonly softEdge?: { readonly radius: Emu }
  readonly reflection?: ComputedReflection
}

export interface ComputedInnerShadow {
  readonly blurRadius: Emu
  readonly distance: Emu
  readonly direction: number
  readonly color: ResolvedColor
}

export interface ComputedOuterShadow extends ComputedInnerShadow {
  readonly alignment: RectangleAlignment
  readonly rotateWithShape: boolean
  readonly scaleX?: number
  readonly scaleY?: number
  readonly skewX?: number
  readonly skewY?: number
}

export interface ComputedReflection {
  readonly blurRadius: Emu
  readonly distance: Emu
  readonly startAlpha: number
  readonly startPosition: number
  readonly endAlpha: number
  readonly endPosition: number
  readonly direction: number
  readonly fadeDirection: number
  readonly scaleX: number
  readonly scaleY: number
  readonly skewX: number
  readonly skewY: number
  readonly alignment: RectangleAlignment
  readonly rotateWithShape: boolean
}

export interface ComputedBlipEffects {
  readonly grayscale: boolean
  readonly biLevel?: BiLevelEffect
  readonly blur?: BlurEffect
  readonly lum?: LumEffect
  readonly duotone?: { readonly color1: ResolvedColor; readonly color2: ResolvedColor }
  readonly clrChange?: { readonly from: ResolvedColor; readonly to: ResolvedColor }
  readonly alphaModFix?: OoxmlPercent
}
