import type { ColorScheme } from "./ColorScheme.ts"
import type { ColorMap } from "./SourceColor.ts"

export interface ResolvedColor {
  /** "#" and six hexadecimal digits. */
  readonly hex: string
  /** 1 is opaque. A file may say more than 1. */
  readonly alpha: number
}

/** What a colour needs to be resolved. */
export interface ColorContext {
  readonly theme?: { readonly colorScheme?: ColorScheme }
  /** A name that it lacks stands for itself. */
  readonly colorMap: ColorMap
  /** What "phClr" stands for in the theme's fills, lines and effects. */
  readonly placeholderColor?: ResolvedColor
}
