import type { Emu, OoxmlPercent } from "../../../office-files/index.ts"
import type { SourceHandle } from "../../reading/origin/SourceHandle.ts"
import type {
  AutoFit,
  TabStop,
  TextAlign,
  TextBullet,
  TextDirection,
  TextSpacing
} from "../../reading/text/TextBody.ts"
import type {
  RendererColor,
  RendererEffects,
  RendererGradientFill,
  RendererOutline,
  RendererSolidFill
} from "./RendererPaint.ts"

export interface RendererTextBody {
  readonly bodyProperties: RendererBodyProperties
  readonly paragraphs: readonly RendererParagraph[]
}

/** Every field is there, so a text without any properties has the usual insets. */
export interface RendererBodyProperties {
  readonly anchor: "t" | "ctr" | "b"
  /** The text as a whole stands in the middle between left and right, however its lines are aligned. */
  readonly anchorCenter?: true
  readonly marginLeft: Emu
  readonly marginRight: Emu
  readonly marginTop: Emu
  readonly marginBottom: Emu
  readonly wrap: "square" | "none"
  /** Whether the file says how to wrap. */
  readonly sourceWrapExplicit: boolean
  readonly autoFit: AutoFit
  /** 1 is 100 %. */
  readonly fontScale: number
  /** 0 is none. */
  readonly lnSpcReduction: number
  readonly numCol: number
  readonly spcCol: Emu
  /** The first column stands on the right. */
  readonly rtlCol: boolean
  /** In degrees, beside the shape's own rotation. */
  readonly rotation: number
  readonly vert: TextDirection
  readonly spaceFirstLastParagraph: boolean
}

export interface RendererParagraph {
  readonly properties: RendererParagraphProperties
  readonly runs: readonly RendererRun[]
  /** Of the paragraph mark, which alone gives an empty paragraph its height. */
  readonly endParaRunProperties?: RendererRunProperties
  readonly handle?: SourceHandle
}

export interface RendererParagraphProperties {
  readonly align: TextAlign
  /** The text runs from right to left; `align` still names real sides. */
  readonly rightToLeft: boolean
  /** 0 is the outermost. */
  readonly level: number
  /** From the right edge when the text runs from right to left. */
  readonly marginLeft?: Emu
  readonly marginRight?: Emu
  /** Of the first line; a negative one hangs out. */
  readonly indent?: Emu
  readonly tabStops: readonly TabStop[]
  readonly defaultTabSize?: Emu
  readonly lineSpacing?: TextSpacing
  readonly spaceBefore?: TextSpacing
  readonly spaceAfter?: TextSpacing
  readonly bullet: TextBullet | null
  readonly bulletFont?: string
  /** Absent when the bullet has the text's colour. */
  readonly bulletColor?: RendererColor
  /** Hundredths of a point. */
  readonly bulletSizePts?: number
  readonly bulletSizePct: OoxmlPercent | null
}

export interface RendererRun {
  /** "\n" is a line break. */
  readonly text: string
  readonly properties: RendererRunProperties
  readonly handle?: SourceHandle
}

export interface RendererRunProperties {
  readonly fontFamily?: string
  readonly fontFamilyEa?: string
  /** For Arabic, Hebrew, Thai and the like. */
  readonly fontFamilyCs?: string
  /** In points. */
  readonly fontSize?: number
  readonly bold: boolean
  readonly italic: boolean
  readonly underline: boolean
  /** As the file names it, such as "dbl" or "wavy"; absent for a single line. */
  readonly underlineStyle?: string
  readonly underlineColor?: RendererColor
  readonly strikethrough: boolean
  readonly cap?: "small" | "all"
  /** In percent of the font size: 30 raises the text, -25 lowers it, 0 is normal text. */
  readonly baseline: number
  /** Between two characters, in points. */
  readonly charSpacing?: number
  /** Null for text without a fill. Absent when nothing gives a colour; it is drawn black. */
  readonly color?: RendererColor | null
  readonly highlight?: RendererColor
  readonly outline?: RendererTextOutline
  readonly effects?: RendererEffects
  /** As written, such as "ko-KR". */
  readonly language?: string
  /** An address outside the deck that the text links to. */
  readonly hyperlink?: string
}

export interface RendererTextOutline extends Omit<RendererOutline, "fill" | "compound"> {
  readonly fill: RendererSolidFill | RendererGradientFill
  readonly headEnd: null
  readonly tailEnd: null
}
