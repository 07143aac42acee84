import { DiagramError, findSourceLine, renderMermaidToSvg } from "#engines/diagrams/index.ts"
import type { RenderProblem } from "../messages.ts"
import { drawSvg } from "./drawSvg.ts"

/** Of its full size. In a narrow place a wide diagram is scrolled: smaller, nobody could read it. */
const LEAST_SCALE = 0.75

export function drawDiagram(source: string): HTMLElement | RenderProblem {
  try {
    const { svg, width } = renderMermaidToSvg(source, { fontFamily: "system-ui, sans-serif" })
    const drawn = drawSvg(svg)
    if (drawn instanceof HTMLElement) {
      drawn.querySelector("img")!.style.minWidth = `${width * LEAST_SCALE}px`
    }
    return drawn
  } catch (error) {
    if (!(error instanceof DiagramError)) throw error
    // The line is told beside it.
    const message = error.message.split("\n")[0]!.replace(/^Line \d+: /, "")
    const line = findSourceLine(source.split("\n"), error)
    return { kind: "error", message, ...(line > 0 && { line }) }
  }
}
