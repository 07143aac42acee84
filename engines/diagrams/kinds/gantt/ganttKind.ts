/*
 * Hooks gantt sources up to the drawing code, parsing each into a chart first.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseGantt } from "./parseGantt.ts"
import { renderGantt } from "./renderGantt.ts"

export const ganttKind: DiagramKind = {
  keyword: /^gantt(?![\w-])/,
  render: (source, options) => renderGantt(parseGantt(source), options)
}
