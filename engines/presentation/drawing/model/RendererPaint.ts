import type { Emu, OoxmlPercent } from "../../../office-files/index.ts"
import type { BiLevelEffect, BlurEffect, LumEffect } from "../../reading/paint/BlipEffects.ts"
import type { RectangleAlignment } from "../../reading/paint/RectangleAlignment.ts"
import type { ImageFillTile } from "../../reading/paint/SourceFill.ts"
import type { ArrowEndpoint, CompoundLine, DashStop } from "../../reading/paint/SourceLine.ts"

export interface RendererColor {
  /** "#" and six hexadecimal digits. */
  readonly hex: string
  /** From 0 (transparent) to 1 (opaque). */
  readonly alpha: number
}

export type RendererFill =
  | { readonly type: "none" }
  /** What the slide's background has there. */
  | { readonly type: "background" }
  | RendererSolidFill
  | RendererGradientFill
  | RendererPatternFill
  | RendererImageFill

export interface RendererSolidFill {
  readonly type: "solid"
  readonly color: RendererColor
}

export interface RendererGradientFill {
  readonly type: "gradient"
  readonly gradientType: "linear" | "radial"
  /** Sorted by position. */
  readonly stops: readonly RendererGradientStop[]
  /** In degrees clockwise, 0 runs from left to right. 0 for a radial one. */
  readonly angle: number
  /** Of a radial one, as fractions of the box. */
  readonly centerX?: number
  readonly centerY?: number
}

export interface RendererGradientStop {
  /** From 0 to 1, but a file may go beyond. */
  readonly position: number
  readonly color: RendererColor
}

export interface RendererPatternFill {
  readonly type: "pattern"
  /** Such as "ltDnDiag". */
  readonly preset: string
  readonly foregroundColor: RendererColor
  readonly backgroundColor: RendererColor
}

export interface RendererImageFill extends RendererPicture {
  readonly type: "image"
  /** Absent when the picture is stretched over the box. */
  readonly tile?: RendererTile
  readonly crop?: RendererCrop
  readonly blipEffects?: RendererBlipEffects
  /** The picture's own size. Only tiled pictures have it. */
  readonly imageSize?: ImageSize
}

/** The bytes of a picture, or the address under which whoever shows the slide finds them. */
export interface RendererPicture {
  /** Base64; "" when there is an address. */
  readonly imageData: string
  readonly mimeType: ImageMimeType
  /** What `imageHref` answered. */
  readonly imageHref?: string
}

export type ImageMimeType =
  | "image/png"
  | "image/jpeg"
  | "image/gif"
  | "image/bmp"
  | "image/tiff"
  | "image/svg+xml"
  | "image/webp"
  | "image/x-icon"
  | "image/emf"
  | "image/wmf"

/** What the picture's pixels go through before it is drawn. */
export interface RendererBlipEffects {
  readonly grayscale: boolean
  readonly biLevel: BiLevelEffect | null
  readonly blur: BlurEffect | null
  readonly lum: LumEffect | null
  readonly duotone: { readonly color1: RendererColor; readonly color2: RendererColor } | null
  readonly clrChange: { readonly clrFrom: RendererColor; readonly clrTo: RendererColor } | null
  readonly alphaModFix?: OoxmlPercent
}

export type RendererTile = ImageFillTile

/** Fractions of the picture that are cut away; a negative one extends it. */
export interface RendererCrop {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

export interface ImageSize {
  readonly width: Emu
  readonly height: Emu
}

export interface RendererOutline {
  readonly width: Emu
  /** Null where the line has a fill that no line is drawn with; nothing is stroked then. */
  readonly fill: RendererSolidFill | RendererGradientFill | RendererPatternFill | null
  /** The name of a preset dash; "solid" when the file names none. */
  readonly dashStyle: string
  readonly customDash?: readonly DashStop[]
  /** In their SVG spellings. */
  readonly lineCap?: "round" | "square" | "butt"
  readonly lineJoin?: "round" | "bevel" | "miter"
  readonly compound?: Exclude<CompoundLine, "sng">
  /** At the start of the path. */
  readonly headEnd: ArrowEndpoint | null
  /** At its end. */
  readonly tailEnd: ArrowEndpoint | null
}

/** Lengths are EMU, angles degrees, scales ratios. */
export interface RendererEffects {
  readonly outerShadow?: RendererOuterShadow
  readonly innerShadow?: RendererInnerShadow
  readonly glow?: { readonly radius: Emu; readonly color: RendererColor }
  readonly softEdge?: { readonly radius: Emu }
  readonly reflection?: RendererReflection
}

export interface RendererInnerShadow {
  readonly blurRadius: Emu
  readonly distance: Emu
  /** Clockwise, 0 points to the right. */
  readonly direction: number
  readonly color: RendererColor
}

/** How the copy of a drawing lies that makes its shadow or reflection. */
export interface EffectCopy {
  readonly distance: Emu
  readonly direction: number
  readonly scaleX: number
  readonly scaleY: number
  readonly skewX: number
  readonly skewY: number
  /** The point of the box that stays in place. */
  readonly alignment: RectangleAlignment
  readonly rotateWithShape: boolean
}

export interface RendererOuterShadow extends EffectCopy {
  readonly blurRadius: Emu
  readonly color: RendererColor
}

export interface RendererReflection extends EffectCopy {
  readonly blurRadius: Emu
  /** Opacities and their places along the fade, from 0 to 1. */
  readonly startAlpha: number
  readonly startPosition: number
  readonly endAlpha: number
  readonly endPosition: number
  readonly fadeDirection: number
}
