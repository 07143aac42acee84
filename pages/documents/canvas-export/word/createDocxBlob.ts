import { parseMarkdown } from "#engines/markdown/index.ts"
import type { PlainDiagram } from "../diagrams/drawPlainDiagram.ts"
import { drawDiagrams } from "../diagrams/renderMermaidCodeBlocksForMarkdownExport.ts"
import { WordWriter, type WordPicture } from "./WordWriter.ts"

/** Word measures in these: 914,400 to the inch. */
const EMU_PER_PIXEL = 9525
/** Between the margins of an A4 page, in pixels. */
const PAGE = { width: 640, height: 920 }

/** Pictures that stand in the text itself, as pasted ones do. */
const INNER_PICTURE = /!\[[^\]\n]*\]\((data:image\/[^)\s]+)/g

/** A text for word processors, with its diagrams as drawings. */
export async function createDocxBlob(markdown: string, type: string): Promise<Blob> {
  const [{ packageDocx }, { writeFormula }, diagrams] = await Promise.all([
    import("@cj-tech-master/excelts/word"),
    import("./writeFormula.ts"),
    drawDiagrams(markdown)
  ])
  const pictures = new Map<string, WordPicture>()
  for (const [source, diagram] of diagrams) pictures.set(source, await toPicture(diagram))
  for (const [, address = ""] of markdown.matchAll(INNER_PICTURE)) {
    // Large ones take their memory.
    const picture = await readPicture(address).catch(() => null)
    if (picture) pictures.set(address, picture)
  }
  const docx = new WordWriter({ pictures, writeFormula }).write(parseMarkdown(markdown))
  return new Blob([new Uint8Array(await packageDocx(docx))], { type })
}

async function toPicture({ svg, width, height }: PlainDiagram): Promise<WordPicture> {
  const picture = await loadPicture(`data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`)
  return {
    svg: new TextEncoder().encode(svg),
    // Twice as fine as on a screen, for paper.
    png: await drawPng(picture, { width, height }, 2),
    ...sizeOnPage(width, height)
  }
}

/** Fails for what is no picture. */
async function readPicture(address: string): Promise<WordPicture> {
  const picture = await loadPicture(address)
  const { naturalWidth: width, naturalHeight: height } = picture
  return {
    png: await drawPng(picture, { width, height }, 1),
    ...sizeOnPage(width, height)
  }
}

async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return picture
}

function sizeOnPage(width: number, height: number): Pick<WordPicture, "width" | "height"> {
  const scale = Math.min(1, PAGE.width / width, PAGE.height / height) * EMU_PER_PIXEL
  return { width: Math.round(width * scale), height: Math.round(height * scale) }
}

/** Larger ones no canvas bears. */
const LARGEST_SIDE = 4000

async function drawPng(
  picture: HTMLImageElement,
  { width, height }: Pick<PlainDiagram, "width" | "height">,
  wantedScale: number
): Promise<Uint8Array> {
  const scale = Math.min(wantedScale, LARGEST_SIDE / Math.max(width, height))
  const canvas = new OffscreenCanvas(Math.ceil(width * scale), Math.ceil(height * scale))
  const context = canvas.getContext("2d")!
  // Edges that fade into nothing would show as grey lines around what is white.
  context.fillStyle = "white"
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const png = await canvas.convertToBlob({ type: "image/png" })
  return new Uint8Array(await png.arrayBuffer())
}
