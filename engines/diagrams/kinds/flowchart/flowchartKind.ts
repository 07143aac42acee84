/*
 * Joins the keywords of a flowchart to a renderer that parses first, then draws.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseFlowchart } from "./parseFlowchart.ts"
import { renderFlowchart } from "./renderFlowchart.ts"

export const flowchartKind: DiagramKind = {
  keyword: /^(?:flowchart(?:-elk)?|graph)(?![\w-])/,
  render: (source, options) => renderFlowchart(parseFlowchart(source), options)
}
