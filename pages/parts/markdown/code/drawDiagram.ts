import { DiagramError, findSourceLine, renderMermaidToSvg } from "#engines/diagrams/index.ts"

export interface DrawnDiagram {
  readonly svg?: string
  /** Of the code, from 1: what keeps it from being drawn. */
  readonly line?: number | undefined
}

/** Either the diagram or the line that keeps it from being drawn. */
export function drawDiagram(code: string): DrawnDiagram {
  const { fontFamily } = getComputedStyle(document.body)
  try {
    return { svg: renderMermaidToSvg(code, { fontFamily }).svg }
  } catch (error) {
    if (!(error instanceof DiagramError)) return {}
    return { line: findSourceLine(code.split("\n"), error) }
  }
}
