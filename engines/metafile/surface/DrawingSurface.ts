import type { DecodedPicture } from "../codecs/DecodedPicture.ts"
import type { ClipShape } from "../geometry/ClipRegion.ts"
import type { FillRule, PathTarget } from "../geometry/PathTarget.ts"

/**
 * What a replay draws on: the operations of a canvas 2D context, with its semantics. A platform's canvas
 * context is one, `SoftwareRasterContext` another, and `SvgContext` records the same calls as SVG.
 */
export interface DrawingSurface extends PathTarget {
  readonly canvas: SurfaceImage
  /** True when `drawImage` and `createPattern` take a decoded picture as it is. A platform's canvas does not. */
  readonly takesPictures?: boolean
  /**
   * True when a line narrower than a pixel may be asked for and still shows: an SVG can be enlarged later,
   * and its lines grow with it. Elsewhere no line should be narrower than one.
   */
  readonly keepsThinLines?: boolean
  /** "renderer" leaves the scaling of images to whoever shows the surface; missing counts as "exact". */
  readonly imageResampling?: "renderer" | "exact"
  /** True when text stays text, in the fonts of whoever shows it. */
  readonly keepsText?: boolean
  /** Missing where pixels can always be read. */
  canReadBack?(): boolean

  fillStyle: SurfacePaint
  strokeStyle: SurfacePaint
  lineWidth: number
  lineCap: "butt" | "round" | "square"
  lineJoin: "bevel" | "miter" | "round"
  miterLimit: number
  lineDashOffset: number
  globalAlpha: number
  globalCompositeOperation: string
  font: string
  textAlign: SurfaceTextAlign
  textBaseline: SurfaceTextBaseline
  imageSmoothingEnabled: boolean

  save(): void
  restore(): void
  setTransform(a: number, b: number, c: number, d: number, e: number, f: number): void
  setLineDash(lengths: readonly number[]): void

  beginPath(): void
  fill(rule?: FillRule): void
  stroke(): void
  clip(rule?: FillRule): void
  /** Clips to a shape in surface pixels; missing where one that comes back costs as much as a new one. */
  clipShape?(shape: ClipShape): void
  isPointInPath(x: number, y: number, rule?: FillRule): boolean
  fillRect(x: number, y: number, w: number, h: number): void
  strokeRect(x: number, y: number, w: number, h: number): void
  clearRect(x: number, y: number, w: number, h: number): void

  drawImage(image: SurfaceImage, dx: number, dy: number): void
  drawImage(image: SurfaceImage, dx: number, dy: number, dw: number, dh: number): void
  drawImage(
    image: SurfaceImage,
    sx: number,
    sy: number,
    sw: number,
    sh: number,
    dx: number,
    dy: number,
    dw: number,
    dh: number
  ): void
  putImageData(pixels: PixelBlock, x: number, y: number): void
  getImageData(x: number, y: number, w: number, h: number): PixelBlock
  createImageData(w: number, h: number): PixelBlock

  createPattern(image: SurfaceImage, repetition: PatternRepetition): SurfacePattern | null
  createLinearGradient(x0: number, y0: number, x1: number, y1: number): SurfaceGradient
  createRadialGradient(
    x0: number,
    y0: number,
    r0: number,
    x1: number,
    y1: number,
    r1: number
  ): SurfaceGradient

  fillText(text: string, x: number, y: number, maxWidth?: number): void
  measureText(text: string): SurfaceTextMetrics
}

export type SurfaceTextAlign = "start" | "end" | "left" | "right" | "center"
export type SurfaceTextBaseline =
  | "top"
  | "hanging"
  | "middle"
  | "alphabetic"
  | "ideographic"
  | "bottom"
export type PatternRepetition = "repeat" | "repeat-x" | "repeat-y" | "no-repeat" | ""

export type SurfacePaint = string | SurfaceGradient | SurfacePattern

export interface SurfaceGradient {
  addColorStop(offset: number, color: string): void
}

export interface SurfacePattern {
  setTransform(matrix: PatternTransform): void
}

/** A missing entry counts as that of the identity. */
export interface PatternTransform {
  readonly a?: number
  readonly b?: number
  readonly c?: number
  readonly d?: number
  readonly e?: number
  readonly f?: number
}

/** A canvas, a platform's decoded image or, where the surface takes them, a decoded picture. */
export type SurfaceImage = DecodedPicture | { readonly width: number; readonly height: number }

/** A rectangle of straight-alpha RGBA pixels, as canvas image data. */
export interface PixelBlock {
  readonly data: Uint8ClampedArray
  readonly width: number
  readonly height: number
}

export interface SurfaceTextMetrics {
  readonly width: number
  readonly fontBoundingBoxAscent: number
  readonly fontBoundingBoxDescent: number
}
