/*
 * Ties the "classDiagram" keyword, with or without "-v2", to parsing the source and then rendering
 * it.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseClassDiagram } from "./parseClassDiagram.ts"
import { renderClassDiagram } from "./renderClassDiagram.ts"

export const classKind: DiagramKind = {
  keyword: /^classDiagram(?:-v2)?(?![\w-])/,
  render: (source, options) => renderClassDiagram(parseClassDiagram(source), options)
}
