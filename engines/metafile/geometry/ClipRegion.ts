import type { PathCommand } from "./pathCommands.ts"
import type { FillRule } from "./PathTarget.ts"

/** An area in surface pixels. */
export interface ClipShape {
  readonly cmds: readonly PathCommand[]
  readonly fillRule: FillRule
  /** Known to be one figure that does not cross itself, such as a rectangle. */
  readonly simple: boolean
}

/** What all its shapes have in common. Null stands for no clip: everything. */
export type ClipRegion = readonly ClipShape[]

/** Whole pixels within which two regions are combined. */
export interface ClipDomain {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}
