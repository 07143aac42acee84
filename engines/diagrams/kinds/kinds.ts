import type { DrawingOptions, RenderResult } from "../RenderOptions.ts"
import type { PreparedSource } from "../source/prepareDiagramSource.ts"
import { classKind } from "./class/classKind.ts"
import { erKind } from "./er/erKind.ts"
import { flowchartKind } from "./flowchart/flowchartKind.ts"
import { infoKind } from "./info/infoKind.ts"
import { pieKind } from "./pie/pieKind.ts"
import { requirementKind } from "./requirement/requirementKind.ts"
import { sequenceKind } from "./sequence/sequenceKind.ts"
import { stateKind } from "./state/stateKind.ts"

/** One kind of diagram: how its source begins, and what draws it. */
export interface DiagramKind {
  /** Matched at the first letter of the prepared text. */
  readonly keyword: RegExp
  readonly render: (source: PreparedSource, options: DrawingOptions) => RenderResult
}

export const kinds: readonly DiagramKind[] = [
  classKind,
  erKind,
  flowchartKind,
  infoKind,
  pieKind,
  requirementKind,
  sequenceKind,
  stateKind
]
