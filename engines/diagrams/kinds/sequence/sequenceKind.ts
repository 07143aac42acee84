/*
 * Takes sources that begin with the whole word "sequenceDiagram", then parses and renders them.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseSequence } from "./parseSequence.ts"
import { renderSequence } from "./renderSequence.ts"

export const sequenceKind: DiagramKind = {
  keyword: /^sequenceDiagram(?![\w-])/,
  render: (source, options) => renderSequence(parseSequence(source), options)
}
