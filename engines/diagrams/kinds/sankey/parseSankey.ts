import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import type { Flow } from "./parseFlows.ts"
import { parseRewrittenDiagram } from "./parseRewrittenDiagram.ts"

export interface Sankey extends DiagramTexts {
  readonly flows: readonly Flow[]
}

export function parseSankey(source: PreparedSource): Sankey {
  const { rest, texts } = readTexts(source)
  // The first word leaves its line, so that the others keep their numbers.
  const flows = parseRewrittenDiagram(rest.replace(/sankey(?:-beta)?/, ""))
  return { ...texts(), flows }
}
