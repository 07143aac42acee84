import type { Size } from "../graph/Graph.ts"

/** How a node is drawn around its text. */
export interface Shape {
  /** The size that the shape needs around a text. */
  readonly fit: (text: Size) => Size
  /** Its outline, from its top left corner. What follows the first path has no fill of its own. */
  readonly draw: (width: number, height: number) => readonly string[]
  /** Its outline is its box, wherever an edge may end. */
  readonly isBox?: boolean
  /** Shapes such as the marks for start and stop show no text. */
  readonly hidesText?: boolean
  /** How far the text stands below the middle. */
  readonly textShift?: (size: Size) => number
}
