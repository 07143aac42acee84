import type { MarkdownImageData } from "@cj-tech-master/excelts/word/markdown"
import type { PlainDiagram } from "./diagrams/drawPlainDiagram.ts"
import { drawPlainDiagram } from "./diagrams/drawPlainDiagram.ts"
import { findMermaidCodeFences } from "./diagrams/findMermaidCodeFences.ts"
import { replaceDiagrams } from "./diagrams/renderMermaidCodeBlocksForMarkdownExport.ts"

/** Word measures in these: 914,400 to the inch. */
const EMU_PER_PIXEL = 9525
/** Between the margins of an A4 page. */
const PAGE_WIDTH = 600
const DIAGRAM = "diagram:"

/** A text for word processors, with its diagrams as drawings. */
export async function createDocxBlob(markdown: string, type: string): Promise<Blob> {
  const [{ markdownToDocx }, { packageDocx }] = await Promise.all([
    import("@cj-tech-master/excelts/word/markdown"),
    import("@cj-tech-master/excelts/word")
  ])
  const diagrams: PlainDiagram[] = []
  const text = await replaceDiagrams(
    markdown,
    findMermaidCodeFences(markdown),
    async (source, { leadingNewline, indent, lineEnding }) => {
      const diagram = await drawPlainDiagram(source)
      if (!diagram) return undefined
      const place = diagrams.push(diagram) - 1
      // A paragraph of its own, whatever stands right above it.
      return `${leadingNewline}${lineEnding}${indent}![](${DIAGRAM}${place})${lineEnding}`
    }
  )
  const docx = await markdownToDocx(text, {
    // Other pictures stay addresses: fetching them would tell their servers who exports.
    async resolveImage(url) {
      const diagram = url.startsWith(DIAGRAM) && diagrams[Number(url.slice(DIAGRAM.length))]
      return diagram ? toImage(diagram) : undefined
    }
  })
  return new Blob([new Uint8Array(await packageDocx(docx))], { type })
}

async function toImage({ svg, width, height }: PlainDiagram): Promise<MarkdownImageData> {
  const scale = Math.min(1, PAGE_WIDTH / width)
  return {
    data: new TextEncoder().encode(svg),
    mediaType: "svg",
    // For programs that know no SVG.
    fallbackData: await drawPng(svg, width, height),
    width: Math.round(width * scale * EMU_PER_PIXEL),
    height: Math.round(height * scale * EMU_PER_PIXEL)
  }
}

/** Larger ones no canvas bears. */
const LARGEST_SIDE = 4000

async function drawPng(svg: string, width: number, height: number): Promise<Uint8Array> {
  const picture = new Image()
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`
  await picture.decode()
  // Twice as fine as on a screen, for paper.
  const scale = Math.min(2, LARGEST_SIDE / Math.max(width, height))
  const canvas = new OffscreenCanvas(Math.ceil(width * scale), Math.ceil(height * scale))
  canvas.getContext("2d")!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const png = await canvas.convertToBlob({ type: "image/png" })
  return new Uint8Array(await png.arrayBuffer())
}
