import type { Emu, OoxmlPercent } from "../../../office-files/index.ts"
import type { SourceFill } from "./SourceFill.ts"

export interface SourceLine {
  readonly width?: Emu
  readonly fill?: SourceFill
  /** The name of a preset dash, such as "sysDash". */
  readonly dashStyle?: string
  readonly customDash?: readonly DashStop[]
  readonly lineCap?: "round" | "square" | "butt"
  readonly lineJoin?: "round" | "bevel" | "miter"
  readonly compound?: CompoundLine
  readonly headEnd?: ArrowEndpoint
  readonly tailEnd?: ArrowEndpoint
}

/** Lengths in widths of the line: 100000 is one width. */
export interface DashStop {
  readonly dash: OoxmlPercent
  readonly space: OoxmlPercent
}

export const COMPOUND_LINES = ["sng", "dbl", "thickThin", "thinThick", "tri"] as const
export type CompoundLine = (typeof COMPOUND_LINES)[number]

export interface ArrowEndpoint {
  readonly type: ArrowType
  readonly width: ArrowSize
  readonly length: ArrowSize
}

/** "none" is kept: it takes away the end that a style gives. */
export const ARROW_TYPES = ["none", "triangle", "stealth", "diamond", "oval", "arrow"] as const
export type ArrowType = (typeof ARROW_TYPES)[number]

export const ARROW_SIZES = ["sm", "med", "lg"] as const
export type ArrowSize = (typeof ARROW_SIZES)[number]
