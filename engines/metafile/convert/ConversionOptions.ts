import type { GdiFontCollection } from "../fonts/GdiFontCollection.ts"
import type { ImageResampling } from "../svg/SvgContext.ts"

export interface ConversionOptions {
  /** Pixels of the result for a pixel of the picture, from 1 to 4. */
  readonly dpiScale?: number
  /** A larger picture is scaled down to them. */
  readonly maxWidth?: number
  readonly maxHeight?: number
  /** No side of the result is longer. */
  readonly maxCanvasDimension?: number
  /** Begins every id of an SVG, so that two can stand in one document. */
  readonly idPrefix?: string
  /** False keeps raster operations from reading what was drawn before. */
  readonly exactRasterOps?: boolean
  readonly imageResampling?: ImageResampling
  /** Of a WMF. */
  readonly maxRecords?: number
  /** False draws the pixels that Windows sets: GDI records without smoothing, EMF+ fills as they ask. */
  readonly gdiAntialias?: boolean
  /** Fonts for pictures that are drawn where no platform has any. */
  readonly fonts?: GdiFontCollection
  /** Lower-case face names to the families that stand in for them. */
  readonly fontFamilyMap?: Readonly<Record<string, string>>
}

export const DEFAULT_DPI_SCALE = 1
export const MAX_CANVAS_DIMENSION = 4096
/** Pictures inside pictures, counted from 0 outside. */
export const MAX_METAFILE_RECURSION = 4
