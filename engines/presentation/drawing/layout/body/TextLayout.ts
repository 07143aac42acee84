import type { RendererBodyProperties, RendererParagraph } from "../../model/RendererText.ts"
import type { Segment } from "../lines/segments.ts"
import type { TextDimensions } from "./resolveTextDimensions.ts"

/** One line in its place. All lengths are pixels. */
export interface LaidOutLine {
  readonly segments: readonly Segment[]
  /** Blanks at its end, which no one sees. */
  readonly trailing: readonly Segment[]
  readonly paragraph: RendererParagraph
  readonly paragraphIndex: number
  readonly baseline: number
  /** From the baseline before, with two decimals. */
  readonly dy: string
  readonly ascent: number
  readonly descent: number
  /** Of its left end. */
  readonly lineStartX: number
  /** What justified text adds to each blank behind the last tab … */
  readonly wordSpacing: number
  /** … or to each character, where there are no blanks. */
  readonly letterSpacing: number
  readonly bounds: {
    readonly x: number
    readonly y: number
    readonly width: number
    readonly height: number
  }
  readonly column: number
  /** Before the first line of a paragraph. */
  readonly bullet?: LaidOutBullet
}

export interface LaidOutBullet {
  readonly text: string
  /** Of its left end. */
  readonly x: number
  readonly width: number
  /** In points, of the text behind it. */
  readonly textFontSize: number
}

/** A text whose lines have their places from its first line's top on. */
export interface PreparedTextLayout extends TextDimensions {
  readonly anchor: RendererBodyProperties["anchor"]
  /** Of the frame, however the text is turned. */
  readonly originalWidth: number
  readonly defaultFontSize: number
  readonly fontScale: number
  readonly totalTextHeight: number
  readonly lines: readonly LaidOutLine[]
}

export interface AnchoredTextLayout extends Omit<PreparedTextLayout, "anchor"> {
  readonly originalHeight: number
}
