import { inlineSvgStyles } from "./inlineSvgStyles.ts"

const MAX_MERMAID_EXPORT_SVG_CHARACTERS = 1_000_000

export interface PlainDiagram {
  /** Without style sheets and variables, which few programs know. */
  readonly svg: string
  /** In pixels, as `height`. */
  readonly width: number
  readonly height: number
}

/** Undefined for what can't be drawn, or only as something very large. */
export async function drawPlainDiagram(source: string): Promise<PlainDiagram | undefined> {
  try {
    const { renderMermaidToSvg } = await import("./lateDiagrams.ts")
    // A text can have many: the page gets its turn before each.
    await new Promise((resolve) => setTimeout(resolve))
    const { svg, width, height } = renderMermaidToSvg(source)
    if (svg.length > MAX_MERMAID_EXPORT_SVG_CHARACTERS) return undefined
    const plain = inlineSvgStyles(svg).trim()
    return plain.length > MAX_MERMAID_EXPORT_SVG_CHARACTERS
      ? undefined
      : { svg: plain, width, height }
  } catch {
    // The text keeps its block: no diagram is worth an export.
    return undefined
  }
}
