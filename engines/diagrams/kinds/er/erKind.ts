/*
 * Joins the ER diagram's keyword to a renderer that parses first, then draws.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseErDiagram } from "./parseErDiagram.ts"
import { renderErDiagram } from "./renderErDiagram.ts"

export const erKind: DiagramKind = {
  keyword: /^erDiagram(?![\w-])/,
  render: (source, options) => renderErDiagram(parseErDiagram(source), options)
}
