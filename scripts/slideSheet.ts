/*
 * Reads each matching deck once and renders every slide that has a reference to one SVG, which a
 * browser page and resvg each turn into a PNG. The PNGs go to disk first, since scoring and the
 * sheet read them back from there. Rows gather in one page, photographed after the last deck,
 * while scores gather in a shared map for the closing means. The font modules, resvg's WebAssembly
 * and both pages have to be ready before the first deck.
 */
import { initWasm, Resvg } from "@resvg/resvg-wasm"
import { existsSync, globSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs"
import { basename, dirname, extname, join, resolve } from "node:path"
import { pathToFileURL } from "node:url"
import { chromium } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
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

// Draws the slides of a folder's decks beside what other programs made of them, all on one sheet:
//   node scripts/slideSheet.ts FOLDER OUT [PART_OF_A_NAME ...]
// FOLDER/references/PROGRAM/NAME.2.png is the second slide of NAME.pptx as a program drew it; slides without
// any are left out. FOLDER/score.mjs, where there is one, says how close a picture comes. OUT gets sheet.png
// and each slide as SVG, as the browser shows that, and as resvg does, which draws the PDFs.

type Score = (reference: string, picture: string) => number

/** One slide: its number, and its pictures by program. */
interface ReferencedSlide {
  readonly slideNumber: number
  readonly references: ReadonlyMap<string, string>
}

/**
 * In pixels, for both ways of drawing, so that their pictures of a slide compare at the same
 * width.
 */
const WIDTH = 960
const ways = ["browser", "resvg"] as const

const [folder, out, ...parts] = process.argv.slice(2)
if (!folder || !out) {
  console.error("Usage: slideSheet FOLDER OUT [PART_OF_A_NAME ...]")
  process.exit(1)
}
const readBytes = (path: string) => Promise.resolve(new Uint8Array(readFileSync(path)))
provideFontModules({
  shaper: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz.wasm"),
  subsetter: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz-subset.wasm")
})
const loadFonts = createPresentationFontLoader(({ path }) => readBytes(path))
// Has to finish before the first Resvg is made, and runs once for the whole process.
await initWasm(readBytes("node_modules/@resvg/resvg-wasm/index_bg.wasm"))
const score = await findScore(folder)
for (const way of ways) mkdirSync(join(out, way), { recursive: true })
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
/**
 * Two pages, because the camera's content is replaced for each slide while the sheet keeps its
 * rows until the end.
 */
const camera = await browser.newPage()
const sheet = await browser.newPage({ viewport: { width: 1800, height: 900 } })
await sheet.setContent(`<style>
  body { margin: 12px; font: 13px sans-serif; background: #ddd }
  section { margin-bottom: 16px }
  div { display: grid; grid-template-columns: repeat(4, 1fr); gap: 8px; align-items: start }
  img { width: 100% }
</style>`)
/**
 * Keyed by way and program, such as "resvg beside NAME", with one value for each slide compared.
 */
const scores = new Map<string, number[]>()
for (const file of readdirSync(folder).filter((name) => /\.(pptx|potx)$/i.test(name))) {
  if (parts.length > 0 && !parts.some((part) => file.includes(part))) continue
  // A deck that fails loses only its remaining slides: rows and scores it has already added stay,
  // and the next deck follows.
  try {
    await drawDeck(join(folder, file), basename(file, extname(file)))
  } catch (error) {
    console.log(`${file}: ${error instanceof Error ? error.stack : String(error)}`)
  }
}
await sheet.screenshot({ path: join(out, "sheet.png"), fullPage: true })
await browser.close()
for (const [name, all] of scores) {
  // No list here is empty, since compare makes an entry only together with a value. Scores of 80,
  // 90 and 85 print as "85.0 on 3 slides".
  const mean = all.reduce((sum, value) => sum + value, 0) / all.length
  console.log(`${name}: ${mean.toFixed(1)} on ${all.length} slides`)
}
console.log(join(out, "sheet.png"))

async function drawDeck(file: string, name: string): Promise<void> {
  const model = readPptx(new Uint8Array(readFileSync(file)))
  const shipped = await loadFonts(collectPresentationFontFamilies(model))
  const faces = [...shipped, ...readEmbeddedFontFaces(model).faces]
  const options = createPresentationRenderOptions(faces)
  // These letters have the widths that were measured, unlike those of the faces' own files.
  const fontFiles = (await createOpentypeSetup(options))?.fontResolver.fontFiles?.() ?? []
  for (const { slideNumber, references } of findReferences(name)) {
    // Times the SVG rendering alone, without reading the deck, loading fonts or making PNGs.
    const start = performance.now()
    const report = await renderPptxSourceModelToSvg(model, { ...options, slides: [slideNumber] })
    const milliseconds = performance.now() - start
    const svg = report.slides[0]?.svg ?? ""
    const title = `${name}.${slideNumber}`
    writeFileSync(join(out!, `${title}.svg`), svg)
    const pictures = { browser: await photograph(svg), resvg: rasterize(svg, fontFiles) }
    const drawn = ways.map((way) => {
      const picture = join(out!, way, `${title}.png`)
      writeFileSync(picture, pictures[way])
      return { picture, caption: `${way} ${compare(picture, way, references)}` }
    })
    const captions = drawn.map(({ caption }) => caption).join(", ")
    const line = `${title} (${milliseconds.toFixed(0)} ms, ${captions})`
    console.log(line)
    // References come first, then browser and resvg. The sheet's grid has four columns, so two
    // programs fill one line and a third wraps onto the next.
    await addRow(line, [...references.values(), ...drawn.map(({ picture }) => picture)])
  }
}

/**
 * Groups the pictures by slide: the number comes from the end of the file name, the program from
 * the folder around it. No match gives an empty list, and the deck then adds no row.
 */
function findReferences(name: string): readonly ReferencedSlide[] {
  const slides = new Map<number, Map<string, string>>()
  // Sorted paths keep the programs in the same order in every row.
  for (const reference of globSync(`references/*/${name}.*.png`, { cwd: folder! }).toSorted()) {
    const slideNumber = Number(/(\d+)\.png$/.exec(reference)?.[1])
    const references = slides.get(slideNumber) ?? new Map<string, string>()
    slides.set(slideNumber, references.set(basename(dirname(reference)), join(folder!, reference)))
  }
  // Sorted again by number, because as text "10" comes before "2".
  return Array.from(slides, ([slideNumber, references]) => ({ slideNumber, references })).toSorted(
    (a, b) => a.slideNumber - b.slideNumber
  )
}

/** As a page shows the slide that has it as a picture. */
async function photograph(svg: string): Promise<Uint8Array> {
  const address = `data:image/svg+xml;base64,${Buffer.from(svg).toString("base64")}`
  // setContent waits for the page's load event, so the picture is there before the screenshot.
  // Without the zero margin it would stand away from the page's corner.
  await camera.setContent(`<body style="margin: 0"><img width="${WIDTH}" src="${address}">`)
  return await camera.locator("img").screenshot()
}

function rasterize(svg: string, fontFiles: readonly Uint8Array[]): Uint8Array {
  // It finds no quoted name behind a blank.
  const resvg = new Resvg(svg.replaceAll("', '", "','"), {
    fitTo: { mode: "width", value: WIDTH },
    font: { fontBuffers: [...fontFiles], defaultFontFamily: "Carlito" }
  })
  // The drawing's memory belongs to WebAssembly, so it is given back by hand, even when rendering
  // throws.
  try {
    return resvg.render().asPng()
  } finally {
    resvg.free()
  }
}

/**
 * Gives the caption's part for one picture and also adds its values to the shared scores, so a
 * second call for the same picture would count it twice. Without a score function the captions
 * stay blank and no means are printed.
 */
function compare(picture: string, way: string, references: ReadonlyMap<string, string>): string {
  return Array.from(references, ([program, reference]) => {
    if (!score) return ""
    const value = score(reference, picture)
    const name = `${way} beside ${program}`
    scores.set(name, [...(scores.get(name) ?? []), value])
    return `${program} ${value.toFixed(0)}`
  }).join(" ")
}

async function addRow(title: string, files: readonly string[]): Promise<void> {
  const addresses = files.map(
    (file) => `data:image/png;base64,${readFileSync(file).toString("base64")}`
  )
  const images = addresses.map((address) => `<img src="${address}">`).join("")
  const row = `<section>${title}<div>${images}</div></section>`
  // Stringified, the row becomes a valid string literal inside the evaluated script, whatever
  // quotes its markup holds.
  await sheet.evaluate(`document.body.insertAdjacentHTML("beforeend", ${JSON.stringify(row)})`)
}

async function findScore(folder: string): Promise<Score | undefined> {
  const file = join(folder, "score.mjs")
  if (!existsSync(file)) return undefined
  // A file URL of the full path, since import would look for a relative one beside this script,
  // not in the working directory.
  const module = (await import(pathToFileURL(resolve(file)).href)) as { readonly likeness: Score }
  return module.likeness
}
