import type { Emu, OoxmlPercent, SourceColor } from "../../../office-files/index.ts"

/** What a picture's pixels go through before it is drawn. */
export interface BlipEffects {
  readonly grayscale: boolean
  readonly biLevel?: BiLevelEffect
  readonly blur?: BlurEffect
  readonly lum?: LumEffect
  readonly duotone?: DuotoneEffect
  readonly clrChange?: ColorChangeEffect
  /** The opacity. */
  readonly alphaModFix?: OoxmlPercent
}

/** Pixels at least as bright as the threshold turn white, the others black. */
export interface BiLevelEffect {
  readonly threshold: OoxmlPercent
}

export interface BlurEffect {
  readonly radius: Emu
  /** Whether the blur may reach beyond the picture's edges. */
  readonly grow: boolean
}

/** Both from -100000 to 100000, 0 changes nothing. */
export interface LumEffect {
  readonly brightness: OoxmlPercent
  readonly contrast: OoxmlPercent
}

/** Dark pixels take the first colour, bright ones the second. */
export interface DuotoneEffect {
  readonly color1: SourceColor
  readonly color2: SourceColor
}

export interface ColorChangeEffect {
  readonly from: SourceColor
  readonly to: SourceColor
}
