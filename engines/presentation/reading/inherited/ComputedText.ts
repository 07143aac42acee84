import type { ResolvedColor } from "../../../office-files/index.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type {
  ParagraphProperties,
  RunProperties,
  TextBodyProperties,
  TextHyperlink
} from "../text/TextBody.ts"
import type { ComputedEffects, ComputedOutline } from "./ComputedPaint.ts"

/** A text with all that it inherits from placeholders, styles and theme. */
export interface ComputedTextBody {
  readonly properties?: TextBodyProperties
  readonly paragraphs: readonly ComputedParagraph[]
}

export interface ComputedParagraph {
  readonly properties: ComputedParagraphProperties
  readonly runs: readonly ComputedRun[]
  /** In points. */
  readonly endParagraphFontSize?: number
  /** How a text would look that is written there. Only where there is none. */
  readonly emptyProperties?: ComputedRunProperties
  readonly handle?: SourceHandle
}

export interface ComputedRun {
  /** Of a slide number field, the number of the slide it is shown on. */
  readonly text: string
  readonly fieldType?: string
  readonly hyperlink?: ComputedHyperlink
  readonly properties: ComputedRunProperties
  readonly handle?: SourceHandle
}

export interface ComputedHyperlink extends TextHyperlink {
  /** Where it leads outside the deck. */
  readonly address?: string
}

export type ComputedParagraphProperties = Omit<
  ParagraphProperties,
  "bulletColor" | "defaultRunProperties"
> & { readonly bulletColor?: ResolvedColor }

/** Colours are resolved, and typefaces name fonts, not the theme's slots. */
export type ComputedRunProperties = Omit<
  RunProperties,
  "color" | "highlight" | "underlineColor" | "outline" | "effects"
> & {
  readonly color?: ResolvedColor
  readonly highlight?: ResolvedColor
  readonly underlineColor?: ResolvedColor
  readonly outline?: ComputedOutline
  readonly effects?: ComputedEffects
}
