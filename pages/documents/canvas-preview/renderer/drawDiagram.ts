import { DiagramError, findSourceLine, renderMermaidToSvg } from "#engines/diagrams/index.ts"
import type { RenderProblem } from "../messages.ts"
import { drawSvg } from "./drawSvg.ts"

export function drawDiagram(source: string): HTMLElement | RenderProblem {
  try {
    return drawSvg(renderMermaidToSvg(source, { fontFamily: "system-ui, sans-serif" }).svg)
  } catch (error) {
    if (!(error instanceof DiagramError)) throw error
    // The line is told beside it.
    const message = error.message.split("\n")[0]!.replace(/^Line \d+: /, "")
    const line = findSourceLine(source.split("\n"), error)
    return { kind: "error", message, ...(line > 0 && { line }) }
  }
}
