/*
 * Joins the pie parser to its renderer for sources that start with the word "pie".
 */
import type { DiagramKind } from "../kinds.ts"
import { parsePie } from "./parsePie.ts"
import { renderPieDiagram } from "./renderPieDiagram.ts"

export const pieKind: DiagramKind = {
  keyword: /^pie\b/,
  render: (source, options) => renderPieDiagram(parsePie(source), options)
}
