import type { DrawingOptions, RenderResult } from "../RenderOptions.ts"
import type { PreparedSource } from "../source/prepareDiagramSource.ts"
import { flowchartKind } from "./flowchart/flowchartKind.ts"
import { infoKind } from "./info/infoKind.ts"
import { pieKind } from "./pie/pieKind.ts"

/** One kind of diagram: how its source begins, and what draws it. */
export interface DiagramKind {
  /** Matched at the first letter of the prepared text. */
  readonly keyword: RegExp
  readonly render: (source: PreparedSource, options: DrawingOptions) => RenderResult
}

export const kinds: readonly DiagramKind[] = [flowchartKind, infoKind, pieKind]
