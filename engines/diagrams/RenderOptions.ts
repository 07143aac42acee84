import type { TextMeasurer } from "./text/TextMeasurer.ts"

export interface RenderOptions {
  /** Whether nodes with an address become links. */
  readonly links?: boolean
  /** Whether pictures that the source names are drawn. */
  readonly images?: boolean
  readonly fontSize?: number
  /** The space around the drawing. */
  readonly padding?: number
  readonly fontFamily?: string
  readonly fontFamilyMono?: string
  /** Built from the font families when it is absent. */
  readonly measurer?: TextMeasurer
}

/** What drawing needs, with everything that the caller left out. */
export interface DrawingOptions {
  readonly links: boolean
  readonly images: boolean
  readonly fontSize: number
  readonly padding: number
  readonly measurer: TextMeasurer
}

export interface RenderResult {
  readonly svg: string
  readonly width: number
  readonly height: number
  /** Addresses that the diagram holds. */
  readonly links: readonly string[]
}
