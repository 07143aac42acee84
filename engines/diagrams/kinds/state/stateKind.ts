/*
 * Takes sources that begin with "stateDiagram" or "stateDiagram-v2", then parses and renders them.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseState } from "./parseState.ts"
import { renderStateDiagram } from "./renderStateDiagram.ts"

export const stateKind: DiagramKind = {
  keyword: /^stateDiagram(?:-v2)?(?![\w-])/,
  render: (source, options) => renderStateDiagram(parseState(source), options)
}
