import type { Matrix } from "../markup/matrix.ts"

/** A piece of text where the slide shows it. All lengths are pixels of the text's own box. */
export interface TextLine {
  /** In reading order. */
  readonly text: string
  readonly isRightToLeft: boolean
  /** Of its left end. */
  readonly x: number
  readonly baseline: number
  readonly width: number
  readonly fontSize: number
  /** From the text's box to the slide. */
  readonly matrix: Matrix
}
