import { initWasm, Resvg } from "@resvg/resvg-wasm"
import { unzipSync } from "fflate"
import { mkdirSync, readFileSync, writeFileSync } from "node:fs"
import { join } from "node:path"
import {
  collectPresentationFontFamilies,
  createOpentypeSetup,
  createPresentationFontLoader,
  createPresentationRenderOptions,
  provideFontModules,
  readEmbeddedFontFaces,
  readPptx,
  renderPptxSourceModelToSvg
} from "../engines/presentation/index.ts"
import { presentationIntentSchema } from "../shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "../shared/records/presentations/PresentationState.ts"
import { startRouter } from "../workers/diagram-router/startRouter.ts"
import { PresentationEditorWorkerSession } from "../workers/presentation-editing/PresentationEditorWorkerSession.ts"
import { findNewDeckFaults } from "./findDeckFaults.ts"

// Edits a deck as the editor's page does, and shows what became of it:
//   node scripts/playIntents.ts DECK                   lists its slides and elements
//   node scripts/playIntents.ts DECK INTENTS.json OUT  plays a list of intents
// In the intents "@2" stands for the second slide, "@2.3" for its third element, and "@2.3:1" for the first
// paragraph there; an element's cells come behind it in the list. As a "target" they become whole targets. As
// "bytes" stands the path of a file. OUT gets the saved deck and slides.png with each changed slide before and after;
// the command says which parts changed, and what Microsoft's checker has to say that it did not say before.

const [file, intentsFile, out] = process.argv.slice(2)
if (!file || (intentsFile !== undefined && !out)) {
  console.error("Usage: playIntents DECK [INTENTS.json OUT]")
  process.exit(1)
}
const readBytes = (path: string) => Promise.resolve(new Uint8Array(readFileSync(path)))
provideFontModules({
  shaper: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz.wasm"),
  subsetter: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz-subset.wasm")
})
const loadFonts = createPresentationFontLoader(({ path }) => readBytes(path))
const deck = new Uint8Array(readFileSync(file))
const session = new PresentationEditorWorkerSession({
  fontSources: { loadFonts, loadSystemFont: () => Promise.resolve(null) },
  startDiagramRouter: startRouter
})
const { state } = await session.open(deck)
const slides = new Map(state.slides.map((slide) => [slide.slideId, slide]))
let slideIds: readonly string[] = state.slides.map(({ slideId }) => slideId)

if (intentsFile === undefined) listElements()
else await play(intentsFile, out!)

async function play(path: string, folder: string): Promise<void> {
  const intents = JSON.parse(readFileSync(path, "utf8")) as readonly unknown[]
  const changed = new Set<string>()
  for (const written of intents) {
    const intent = presentationIntentSchema.parse(resolveNames(written))
    const answer = await session.applyIntent(intent)
    console.log(`${intent.kind}: ${answer.outcome}`)
    if (answer.outcome !== "committed") continue
    for (const slide of answer.slides) slides.set(slide.slideId, slide)
    for (const slideId of answer.redrawnSlideIds) changed.add(slideId)
    slideIds = answer.slideIds
  }
  const { pptx } = await session.serialize()
  mkdirSync(folder, { recursive: true })
  writeFileSync(join(folder, "edited.pptx"), pptx)
  reportParts(pptx)
  const faults = await findNewDeckFaults(deck, pptx)
  console.log(faults ? `${faults.length} new faults` : "The checker is not installed.")
  for (const fault of faults ?? []) console.log(`  ${fault}`)
  await drawSheet(pptx, changed, join(folder, "slides.png"))
}

function listElements(): void {
  slideIds.forEach((slideId, place) => {
    console.log(`@${place + 1} ${slideId}`)
    elementsOf(slides.get(slideId)).forEach((element, index) => {
      const { kind, bounds, textParagraphs } = element
      const box = bounds ? Object.values(bounds).map(Math.round).join(" ") : "no place"
      const text = textParagraphs.map((paragraph) => JSON.stringify(paragraph.text)).join(" ")
      console.log(`  @${place + 1}.${index + 1} ${kind} (${box}) ${text}`)
    })
  })
}

function elementsOf(slide: SlideState | undefined): readonly ElementState[] {
  return (slide?.elements ?? []).flatMap((element) => [element].concat(element.table?.cells ?? []))
}

/** Puts ids and targets where the short names stand. */
function resolveNames(value: unknown, key = ""): unknown {
  if (Array.isArray(value)) return value.map((item) => resolveNames(item, key.replace(/s$/, "")))
  if (typeof value === "object" && value !== null) {
    return Object.fromEntries(
      Object.entries(value).map(([name, inner]) => [name, resolveNames(inner, name)])
    )
  }
  if (key === "bytes" && typeof value === "string") return new Uint8Array(readFileSync(value))
  const found = typeof value === "string" && /^@(\d+)(?:\.(\d+)(?::(\d+))?)?$/.exec(value)
  if (!found) return value
  const slideNumber = Number(found[1])
  const slideId = slideIds[slideNumber - 1]
  const element = elementsOf(slides.get(slideId ?? ""))[Number(found[2]) - 1]
  const paragraph = element?.textParagraphs[Number(found[3]) - 1]?.target
  if (found[2] === undefined) return slideId
  if (key !== "target") return element?.elementId
  return { slideId, slideNumber, elementId: element?.elementId, ...paragraph }
}

function reportParts(pptx: Uint8Array): void {
  const before = unzipSync(deck)
  const after = unzipSync(pptx)
  for (const part of new Set([...Object.keys(before), ...Object.keys(after)])) {
    if (!after[part]) console.log(`gone     ${part}`)
    else if (!before[part]) console.log(`new      ${part}`)
    else if (!Buffer.from(before[part]).equals(after[part])) console.log(`changed  ${part}`)
  }
}

/** Each changed slide as it was, and beside it as it is in the saved file. */
async function drawSheet(
  pptx: Uint8Array,
  changed: ReadonlySet<string>,
  sheet: string
): Promise<void> {
  await initWasm(readBytes("node_modules/@resvg/resvg-wasm/index_bg.wasm"))
  const images: string[] = []
  for (const slideId of changed) {
    for (const version of [deck, pptx]) {
      const picture = Buffer.from(await draw(version, slideId)).toString("base64")
      const [column, row] = [images.length % 2, Math.floor(images.length / 2)]
      images.push(
        `<image x="${column * 820 + 10}" y="${row * 460 + 10}" width="800" height="450" href="data:image/png;base64,${picture}"/>`
      )
    }
  }
  const height = images.length * 230 + 10
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="1640" height="${height}"><rect width="100%" height="100%" fill="#ccc"/>${images.join("")}</svg>`
  writeFileSync(sheet, new Resvg(svg).render().asPng())
  console.log(sheet)
}

async function draw(pptx: Uint8Array, slideId: string): Promise<Uint8Array> {
  const model = readPptx(pptx)
  const shipped = await loadFonts(collectPresentationFontFamilies(model))
  const faces = [...shipped, ...readEmbeddedFontFaces(model).faces]
  const options = createPresentationRenderOptions(faces)
  const slideNumber = model.presentation.slidePartPaths.indexOf(slideId) + 1
  const { slides } = await renderPptxSourceModelToSvg(model, { ...options, slides: [slideNumber] })
  const svg = slides[0]?.svg ?? `<svg xmlns="http://www.w3.org/2000/svg" width="4" height="3"/>`
  const fontBuffers = [...((await createOpentypeSetup(options))?.fontResolver.fontFiles?.() ?? [])]
  // The rasterizer finds no quoted name behind a blank.
  return new Resvg(svg.replaceAll("', '", "','"), {
    fitTo: { mode: "width", value: 800 },
    font: { fontBuffers, defaultFontFamily: "Carlito" }
  })
    .render()
    .asPng()
}
