import { readFileSync } from "node:fs"
import { SaxesParser } from "saxes"
import {
  adaptSlide,
  createComputedView,
  flattenSourceShapeTree,
  type PptxSourceModel,
  readPptx,
  type RendererAdapterDiagnostic,
  type RendererElement,
  type RendererTextBody
} from "../engines/presentation/index.ts"

// Says what decks hold, slide by slide, and what was left out:
//   node scripts/deckReport.ts FILE ...
// Each text, picture, table and chart of a slide's XML must come out ready to be drawn, once and in order, or
// be named in a warning. What doesn't is listed as lost.

const files = process.argv.slice(2)
if (files.length === 0) {
  console.error("Usage: deckReport FILE ...")
  process.exit(1)
}
let lostItems = 0
for (const file of files) reportDeck(file)
console.log(`${files.length} decks, ${lostItems} items lost`)

function reportDeck(file: string): void {
  const bytes = readFileSync(file)
  const start = performance.now()
  const deck = readPptx(bytes)
  const milliseconds = Math.round(performance.now() - start)
  const { packageGraph, slides, slideLayouts, slideMasters, themes, diagnostics } = deck
  console.log(
    `${file}: ${slides.length} slides, ${slideLayouts.length} layouts, ${slideMasters.length} masters, ${themes.length} themes, ${packageGraph.media.length} media, read in ${milliseconds} ms`
  )
  for (const index of deck.presentation.slidePartPaths.keys()) reportSlide(deck, index + 1)
  const parts = [...slides, ...slideLayouts, ...slideMasters]
  const holders = [...parts, ...parts.flatMap(({ shapes }) => flattenSourceShapeTree(shapes))]
  const names = holders.flatMap(({ rawSidecars = [] }) => rawSidecars.map(({ node }) => node.name))
  if (names.length > 0) console.log(`  kept but not read: ${countBy(names)}`)
  for (const { severity, code, message } of diagnostics)
    console.log(`  ${severity} ${code}: ${message}`)
}

function reportSlide(deck: PptxSourceModel, slideNumber: number): void {
  const partPath = deck.presentation.slidePartPaths[slideNumber - 1]
  const slide = deck.slides.find((slide) => slide.partPath === partPath)
  const nodes = flattenSourceShapeTree(slide?.shapes ?? [])
  console.log(`  ${slideNumber}. ${countBy(nodes.map(({ kind }) => kind)) || "nothing"}`)
  const [computed] = createComputedView(deck, { slides: [slideNumber] }).slides
  const part = deck.packageGraph.rawParts?.find((part) => part.partPath === partPath)
  if (!computed || part?.kind !== "binary") return
  const warnings: RendererAdapterDiagnostic[] = []
  // A diagram's texts stand in a part of their own.
  const elements = computed.elements.filter(
    ({ sourceLayer, kind }) => sourceLayer === "slide" && kind !== "smartArt"
  )
  const drawn = adaptSlide({ ...computed, elements }, warnings).elements.flatMap(itemsOf)
  for (const { message } of warnings) console.log(`     ${message}`)
  const items = itemsOfXml(new TextDecoder().decode(part.bytes))
  const { lost, extra } = compareItems(items, drawn)
  if (lost.length > 0) console.log(`     left out: ${lost.join(" | ")}`)
  if (extra.length > 0) console.log(`     drawn without standing there: ${extra.join(" | ")}`)
  const ids = adaptSlide(computed, []).elements.flatMap(idsOf)
  const repeated = ids.filter((id, index) => ids.indexOf(id) !== index)
  if (repeated.length > 0)
    console.log(`     ids that an editor can't tell apart: ${repeated.join(", ")}`)
  // A warning names one item at most.
  lostItems += Math.max(0, lost.length - warnings.length) + extra.length
}

interface Comparison {
  readonly lost: readonly Item[]
  readonly extra: readonly Item[]
}

/** A text in quotation marks, or the kind of anything else. */
type Item = string

function itemsOf(element: RendererElement): Item[] {
  switch (element.type) {
    case "group":
      return element.children.flatMap(itemsOf)
    case "table":
      return [
        "table",
        ...element.rows.flatMap(({ cells }) => cells.flatMap(({ textBody }) => textsOf(textBody)))
      ]
    case "shape":
      return textsOf(element.textBody)
    case "connector":
      return []
    default:
      return [element.type]
  }
}

function idsOf(element: RendererElement): string[] {
  const children = element.type === "group" ? element.children.flatMap(idsOf) : []
  return element.elementId === undefined ? children : [element.elementId, ...children]
}

function textsOf(body: RendererTextBody | undefined): Item[] {
  return (body?.paragraphs ?? [])
    .flatMap(({ runs }) => runs.map(({ text }) => text))
    .filter(isWritten)
    .map(textItem)
}

/** Of alternatives only one is to be seen, so each branch has a list of its own. */
type XmlItems = (Item | { readonly branches: readonly XmlItems[] })[]

function itemsOfXml(xml: string): XmlItems {
  const items: XmlItems = []
  const open: XmlItems[] = [items]
  let branches: XmlItems[] = []
  let text = ""
  let isInObject = false
  const parser = new SaxesParser()
  parser.on("opentag", ({ name }) => {
    const local = name.slice(name.indexOf(":") + 1)
    text = ""
    // An object may hold its picture or refer to it.
    if (local === "oleObj") isInObject = true
    if (local === "oleObj" || (local === "pic" && !isInObject)) open.at(-1)!.push("image")
    if (local === "tbl") open.at(-1)!.push("table")
    if (name === "c:chart") open.at(-1)!.push("chart")
    if (local === "AlternateContent") open.at(-1)!.push({ branches: (branches = []) })
    if (local === "Choice" || local === "Fallback") {
      const branch: XmlItems = []
      branches.push(branch)
      open.push(branch)
    }
  })
  parser.on("text", (piece) => {
    text += piece
  })
  parser.on("closetag", ({ name }) => {
    const local = name.slice(name.indexOf(":") + 1)
    if (local === "t" && isWritten(text)) open.at(-1)!.push(textItem(text))
    if (local === "Choice" || local === "Fallback") open.pop()
    if (local === "oleObj") isInObject = false
    text = ""
  })
  parser.write(xml).close()
  return items
}

/** Walks along both lists. What is drawn without standing there, or twice, is no match either. */
function compareItems(items: XmlItems, drawn: readonly Item[]): Comparison {
  const lost: Item[] = []
  const extra: Item[] = []
  let place = 0
  for (const item of items.flatMap((item) => chooseBranch(item, drawn))) {
    const found = drawn.indexOf(item, place)
    if (found >= 0) {
      extra.push(...drawn.slice(place, found))
      place = found + 1
      // Signs of symbol fonts and slide numbers are drawn as other characters.
    } else if (isText(item) && isText(drawn[place])) place++
    else lost.push(item)
  }
  return { lost, extra: [...extra, ...drawn.slice(place)] }
}

/** Of alternatives the one that was drawn. */
function chooseBranch(item: XmlItems[number], drawn: readonly Item[]): Item[] {
  if (typeof item === "string") return [item]
  const branches = item.branches.map((branch) =>
    branch.flatMap((item) => chooseBranch(item, drawn))
  )
  const missing = (branch: readonly Item[]) => branch.filter((item) => !drawn.includes(item)).length
  return branches.toSorted((a, b) => missing(a) - missing(b) || b.length - a.length)[0] ?? []
}

/** Line breaks are elements of their own in a file, and runs with that text here. */
function isWritten(text: string): boolean {
  return text !== "" && text !== "\n"
}

function textItem(text: string): Item {
  return `"${text}"`
}

function isText(item: Item | undefined): boolean {
  return item?.startsWith('"') ?? false
}

function countBy(names: readonly string[]): string {
  const counts = new Map<string, number>()
  for (const name of names) counts.set(name, (counts.get(name) ?? 0) + 1)
  return Array.from(counts, ([name, count]) => `${count} ${name}`).join(", ")
}
