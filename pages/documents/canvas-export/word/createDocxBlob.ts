import { parseMarkdown } from "#engines/markdown/index.ts"
import type { PlainDiagram } from "../diagrams/drawPlainDiagram.ts"
import { drawDiagrams } from "../diagrams/renderMermaidCodeBlocksForMarkdownExport.ts"
import { WordWriter, type WordPicture } from "./WordWriter.ts"

/** Word measures in these: 914,400 to the inch. */
const EMU_PER_PIXEL = 9525
/** Between the margins of an A4 page, in pixels. */
const PAGE = { width: 640, height: 920 }

/** A text for word processors, with its diagrams as drawings. */
export async function createDocxBlob(markdown: string, type: string): Promise<Blob> {
  const [{ packageDocx }, { writeFormula }, diagrams] = await Promise.all([
    import("@cj-tech-master/excelts/word"),
    import("./writeFormula.ts"),
    drawDiagrams(markdown)
  ])
  const pictures = new Map<string, WordPicture>()
  for (const [source, diagram] of diagrams) pictures.set(source, await toPicture(diagram))
  const docx = new WordWriter({ pictures, writeFormula }).write(parseMarkdown(markdown))
  return new Blob([new Uint8Array(await packageDocx(docx))], { type })
}

async function toPicture({ svg, width, height }: PlainDiagram): Promise<WordPicture> {
  const scale = Math.min(1, PAGE.width / width, PAGE.height / height)
  return {
    svg: new TextEncoder().encode(svg),
    png: await drawPng(svg, width, height),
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
  const context = canvas.getContext("2d")!
  // Edges that fade into nothing would show as grey lines around what is white.
  context.fillStyle = "white"
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const png = await canvas.convertToBlob({ type: "image/png" })
  return new Uint8Array(await png.arrayBuffer())
}
