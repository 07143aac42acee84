/*
 * Gathers the diagram kinds into one list, each an object that pairs a pattern for the start of a
 * source with the function that draws it. A kind's own module holds its parsing and drawing, and
 * this list is where they come together. A new kind needs both an import and an entry here.
 */
import type { DrawingOptions, RenderResult } from "../RenderOptions.ts"
import type { PreparedSource } from "../source/prepareDiagramSource.ts"
import { architectureKind } from "./architecture/architectureKind.ts"
import { blockKind } from "./block/blockKind.ts"
import { c4Kind } from "./c4/c4Kind.ts"
import { classKind } from "./class/classKind.ts"
import { erKind } from "./er/erKind.ts"
import { flowchartKind } from "./flowchart/flowchartKind.ts"
import { ganttKind } from "./gantt/ganttKind.ts"
import { gitKind } from "./git/gitKind.ts"
import { infoKind } from "./info/infoKind.ts"
import { journeyKind } from "./journey/journeyKind.ts"
import { kanbanKind } from "./kanban/kanbanKind.ts"
import { mindmapKind } from "./mindmap/mindmapKind.ts"
import { packetKind } from "./packet/packetKind.ts"
import { pieKind } from "./pie/pieKind.ts"
import { quadrantKind } from "./quadrant/quadrantKind.ts"
import { radarKind } from "./radar/radarKind.ts"
import { requirementKind } from "./requirement/requirementKind.ts"
import { sankeyKind } from "./sankey/sankeyKind.ts"
import { sequenceKind } from "./sequence/sequenceKind.ts"
import { stateKind } from "./state/stateKind.ts"
import { swimlaneKind } from "./swimlane/swimlaneKind.ts"
import { timelineKind } from "./timeline/timelineKind.ts"
import { treemapKind } from "./treemap/treemapKind.ts"
import { xychartKind } from "./xychart/xychartKind.ts"

/** One kind of diagram: how its source begins, and what draws it. */
export interface DiagramKind {
  /** Matched at the first letter of the prepared text. */
  readonly keyword: RegExp
  /**
   * Takes the whole prepared source, not just the text behind the keyword, so a kind that parses
   * lines has to pass over the keyword itself. A kind may throw on lines it can't read, as the
   * journey does for a score outside 1 to 5.
   */
  readonly render: (source: PreparedSource, options: DrawingOptions) => RenderResult
}

/**
 * Sorted by name.
 */
export const kinds: readonly DiagramKind[] = [
  architectureKind,
  blockKind,
  c4Kind,
  classKind,
  erKind,
  flowchartKind,
  ganttKind,
  gitKind,
  infoKind,
  journeyKind,
  kanbanKind,
  mindmapKind,
  packetKind,
  pieKind,
  quadrantKind,
  radarKind,
  requirementKind,
  sankeyKind,
  sequenceKind,
  stateKind,
  swimlaneKind,
  timelineKind,
  treemapKind,
  xychartKind
]
