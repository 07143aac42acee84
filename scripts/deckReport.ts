import { readFileSync } from "node:fs"
import {
  flattenSourceShapeTree,
  readPptx,
  type ShapeNode,
  type TextBody
} from "../engines/presentation/index.ts"

// Says what decks hold, slide by slide, and what was left out:
//   node scripts/deckReport.ts FILE ...

const files = process.argv.slice(2)
if (files.length === 0) {
  console.error("Usage: deckReport FILE ...")
  process.exit(1)
}
for (const file of files) reportDeck(file)

function reportDeck(file: string): void {
  const bytes = readFileSync(file)
  const start = performance.now()
  const deck = readPptx(bytes)
  const milliseconds = Math.round(performance.now() - start)
  const { packageGraph, slides, slideLayouts, slideMasters, themes, diagnostics } = deck
  console.log(
    `${file}: ${slides.length} slides, ${slideLayouts.length} layouts, ${slideMasters.length} masters, ${themes.length} themes, ${packageGraph.media.length} media, read in ${milliseconds} ms`
  )
  for (const [index, partPath] of deck.presentation.slidePartPaths.entries()) {
    const slide = slides.find((slide) => slide.partPath === partPath)
    const nodes = flattenSourceShapeTree(slide?.shapes ?? [])
    console.log(`  ${index + 1}. ${countBy(nodes.map(({ kind }) => kind)) || "nothing"}`)
    const raw = nodes.flatMap((node) => (node.kind === "raw" ? [node.raw.node.name] : []))
    if (raw.length > 0) console.log(`     kept whole: ${countBy(raw)}`)
    const part = packageGraph.rawParts?.find((part) => part.partPath === partPath)
    if (part?.kind !== "binary") continue
    const missing = missingTexts(new TextDecoder().decode(part.bytes), nodes)
    if (missing.length > 0) console.log(`     texts left out: ${missing.join(" | ")}`)
  }
  const parts = [...slides, ...slideLayouts, ...slideMasters]
  const holders = [...parts, ...parts.flatMap(({ shapes }) => flattenSourceShapeTree(shapes))]
  const names = holders.flatMap(({ rawSidecars = [] }) => rawSidecars.map(({ node }) => node.name))
  if (names.length > 0) console.log(`  kept but not read: ${countBy(names)}`)
  for (const { severity, code, message } of diagnostics)
    console.log(`  ${severity} ${code}: ${message}`)
}

/** Texts that stand in the slide's XML more often than in its model. */
function missingTexts(xml: string, nodes: readonly ShapeNode[]): string[] {
  const readTexts = new Map<string, number>()
  const bodies = nodes.flatMap((node): (TextBody | undefined)[] => {
    if (node.kind === "shape") return [node.textBody]
    if (node.kind !== "table") return []
    return node.table.rows.flatMap(({ cells }) => cells.map(({ textBody }) => textBody))
  })
  for (const run of bodies.flatMap((body) => body?.paragraphs ?? []).flatMap(({ runs }) => runs))
    readTexts.set(run.text, (readTexts.get(run.text) ?? 0) + 1)
  return Array.from(xml.matchAll(/<(?:\w+:)?t>([^<]+)</g), ([, text]) => unescape(text!)).filter(
    (text) => {
      const count = readTexts.get(text) ?? 0
      readTexts.set(text, count - 1)
      return count < 1
    }
  )
}

function unescape(text: string): string {
  return text
    .replaceAll(/\r\n?/g, "\n")
    .replaceAll("&lt;", "<")
    .replaceAll("&gt;", ">")
    .replaceAll("&quot;", '"')
    .replaceAll("&apos;", "'")
    .replaceAll("&amp;", "&")
}

function countBy(names: readonly string[]): string {
  const counts = new Map<string, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  return Array.from(counts, ([name, count]) => `${count} ${name}`).join(", ")
}
