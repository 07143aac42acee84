/** Lengths are pixels at 100 %, angles degrees, and colours a number sign and six digits. */
export interface TextBoxStyle {
  readonly backgroundColor?: string
  readonly borderColor?: string
  /** Nothing for an outline that doesn't say how wide it is. */
  readonly borderWidthPixels?: number
  /** Whether all lines together stand in the middle, whatever side each of them keeps to. */
  readonly centersTextBlock: boolean
  readonly clipsTextHorizontally: boolean
  readonly clipsTextVertically: boolean
  readonly padding: {
    readonly top: number
    readonly right: number
    readonly bottom: number
    readonly left: number
  }
  readonly rotationDegrees: number
  /** Of the text within its box. */
  readonly textRotationDegrees: number
  readonly verticalAlignment: "top" | "center" | "bottom"
  readonly writingMode: "horizontal-tb" | "vertical-rl" | "vertical-lr" | "sideways-lr"
  readonly wrap: boolean
}

export interface TextBoxParagraph {
  readonly alignment: "start" | "left" | "center" | "right" | "justify"
  readonly direction: "ltr" | "rtl"
  readonly indent: {
    /** Below zero where the first line begins before the others. */
    readonly firstLinePixels: number
    readonly marginPixels: number
  }
  readonly bullet?: string
  readonly runs: readonly TextBoxRun[]
}

export interface TextBoxRun {
  readonly style: TextBoxRunStyle
  readonly text: string
  /** An address that it opens. */
  readonly link?: string
}

/** What isn't given is as the lines around it are. */
export interface TextBoxRunStyle {
  readonly bold?: boolean
  readonly italic?: boolean
  readonly underline?: boolean
  readonly strike?: boolean
  readonly fontSizePoints?: number
  readonly fontFamily?: string
  readonly color?: string
  readonly verticalAlign?: "superscript" | "subscript"
}

/** What stands in a text box, and how. */
export interface TextBoxContent {
  readonly style: TextBoxStyle
  readonly paragraphs: readonly TextBoxParagraph[]
}
