import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readAccessibility, type Accessibility } from "../../source/readAccessibility.ts"
import type { Flow } from "./parseFlows.ts"
import { parseRewrittenDiagram } from "./parseRewrittenDiagram.ts"

export interface Sankey extends Accessibility {
  readonly heading: string | undefined
  readonly flows: readonly Flow[]
}

export function parseSankey(source: PreparedSource): Sankey {
  const { rest, title, description } = readAccessibility(source.text)
  // The first word leaves its line, so that the others keep their numbers.
  const flows = parseRewrittenDiagram(rest.replace(/sankey(?:-beta)?/, ""))
  const heading = source.title
  return { title: title ?? heading, description, heading, flows }
}
