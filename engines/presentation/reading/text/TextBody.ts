import type { Emu, OoxmlPercent, SourceColor } from "../../../office-files/index.ts"
import type { RawSidecar } from "../origin/RawSidecar.ts"
import type { SourceHandle } from "../origin/SourceHandle.ts"
import type { EffectList } from "../paint/EffectList.ts"
import type { SourceLine } from "../paint/SourceLine.ts"

// In all these records an absent field means "inherit".

export interface TextBody {
  readonly handle?: SourceHandle
  readonly properties?: TextBodyProperties
  readonly listStyle?: TextStyle
  readonly paragraphs: readonly TextParagraph[]
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface TextBodyProperties {
  readonly anchor?: "top" | "middle" | "bottom"
  /** The text as a whole stands in the middle between left and right, however its lines are aligned. */
  readonly anchorCenter?: boolean
  readonly marginLeft?: Emu
  readonly marginRight?: Emu
  readonly marginTop?: Emu
  readonly marginBottom?: Emu
  readonly wrap?: "square" | "none"
  readonly autoFit?: AutoFit
  /** 1 is 100 %. */
  readonly fontScale?: number
  /** 0 is none, 0.2 takes a fifth off the line spacing. */
  readonly lnSpcReduction?: number
  readonly numCol?: number
  readonly spcCol?: Emu
  readonly rtlCol?: boolean
  /** In degrees, beside the shape's own rotation. */
  readonly rotation?: number
  readonly vert?: TextDirection
  readonly spaceFirstLastParagraph?: boolean
}

/** The text shrinks, the shape grows, or neither. */
export type AutoFit = "normAutofit" | "spAutofit" | "noAutofit"

export type TextDirection =
  | "horz"
  | "vert"
  | "vert270"
  | "wordArtVert"
  | "wordArtVertRtl"
  | "eaVert"
  | "mongolianVert"

export interface TextStyle {
  readonly defaultParagraph?: ParagraphProperties
  /** Nine entries, the outermost level first. */
  readonly levels: readonly (ParagraphProperties | undefined)[]
}

export interface TextParagraph {
  readonly properties?: ParagraphProperties
  readonly runs: readonly TextRun[]
  readonly endParagraphProperties?: RunProperties
  /** In points: the height of an empty paragraph. */
  readonly endParagraphFontSize?: number
  readonly handle?: SourceHandle
  /** What stands among the runs and gives none, such as an equation. */
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface ParagraphProperties {
  readonly align?: TextAlign
  /** 0 is the outermost. */
  readonly level?: number
  readonly marginLeft?: Emu
  readonly marginRight?: Emu
  /** Of the first line; a negative one hangs out to the left. */
  readonly indent?: Emu
  readonly rightToLeft?: boolean
  readonly lineSpacing?: TextSpacing
  readonly spaceBefore?: TextSpacing
  readonly spaceAfter?: TextSpacing
  readonly bullet?: TextBullet
  /** Hundredths of a point. */
  readonly bulletSizePts?: number
  readonly bulletSizePct?: OoxmlPercent
  readonly bulletSizeFollowsText?: boolean
  readonly bulletFont?: string
  readonly bulletFontFollowsText?: boolean
  readonly bulletColor?: SourceColor
  readonly bulletColorFollowsText?: boolean
  readonly tabStops?: readonly TabStop[]
  readonly defaultTabSize?: Emu
  readonly defaultRunProperties?: RunProperties
}

/** In a paragraph from right to left "left" still is the left side. */
export type TextAlign = "left" | "center" | "right" | "justify" | "distribute"

export type TextSpacing =
  /** Hundredths of a point. */
  | { readonly type: "pts"; readonly value: number }
  /** 100000 is single spacing. */
  | { readonly type: "pct"; readonly value: OoxmlPercent }

export type TextBullet =
  | { readonly type: "none" }
  | { readonly type: "char"; readonly char: string }
  | { readonly type: "autoNum"; readonly scheme: string; readonly startAt: number }

export interface TabStop {
  readonly position: Emu
  readonly align?: "left" | "center" | "right" | "decimal"
}

/** A run, a field or a line break; the text of a break is "\n". */
export interface TextRun {
  readonly kind: "textRun"
  readonly text: string
  /** Only fields have one, such as "slidenum"; "" when the field doesn't say. */
  readonly fieldType?: string
  readonly properties?: RunProperties
  readonly hyperlink?: TextHyperlink
  readonly handle?: SourceHandle
  readonly rawSidecars?: readonly RawSidecar[]
}

export interface TextHyperlink {
  readonly relationshipId?: string
  /** Such as a jump to the next slide. */
  readonly action?: string
  readonly tooltip?: string
  /** The text looks like any other; else it has the theme's colour for links, and a line below. */
  readonly keepsTextColor?: true
}

export interface RunProperties {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly underline?: boolean
  /** As written, such as "dbl" or "wavy". */
  readonly underlineStyle?: string
  readonly underlineColor?: SourceColor
  readonly strikethrough?: boolean
  /** Percent of the font size: 30 raises the text, -25 lowers it. */
  readonly baseline?: number
  /** Between two characters, in hundredths of a point. */
  readonly charSpacing?: number
  /** `cap` and `noCaps` are inherited together, as one choice. */
  readonly cap?: "small" | "all"
  readonly noCaps?: true
  readonly highlight?: SourceColor
  readonly outline?: SourceLine
  readonly effects?: EffectList
  /** In points. */
  readonly fontSize?: number
  /** Latin; this one, `typefaceEa` and `typefaceCs` may be "+mn-lt" and the like, which name a theme font. */
  readonly typeface?: string
  readonly typefaceEa?: string
  readonly typefaceCs?: string
  readonly typefaceSym?: string
  /** As written, such as "ko-KR". */
  readonly language?: string
  /** `color` and `noFill` are inherited together, as one choice. */
  readonly color?: SourceColor
  readonly noFill?: true
}
