import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs"
import { stripTypeScriptTypes } from "node:module"
import { basename, join } from "node:path"
import { pathToFileURL } from "node:url"
import { chromium, type Page, type Route } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"

// Draws a folder of metafiles beside their references, all on one sheet:
//   node scripts/metafileSheet.ts FOLDER OUT [PART_OF_A_NAME ...]
// FOLDER/references/NAME.png is the reference of NAME, and FOLDER/score.mjs, where there is one, says how
// close a picture comes. OUT gets sheet.png and each picture as the SVG, the canvas and the engine's own
// pixels show it.
const ORIGIN = "http://metafile.localhost"
/** For the engine's own pixels, which have no letters without font files. */
const FONTS = "/usr/share/fonts/truetype/liberation"
const ways = ["svg", "canvas", "own"] as const

interface Drawn {
  readonly svg: string | null
  /** Data URLs of PNG files, by way of drawing. */
  readonly pictures: Record<(typeof ways)[number], string | null>
  readonly milliseconds: number
}

type Score = (reference: string, picture: string) => number

const [folder, out, ...parts] = process.argv.slice(2)
if (!folder || !out) {
  console.error("Usage: metafileSheet FOLDER OUT [PART_OF_A_NAME ...]")
  process.exit(1)
}
if (!existsSync(FONTS)) console.warn(`Without ${FONTS} the engine's own pixels have no letters.`)
const names = readdirSync(folder)
  .filter((name) => /\.(emf|wmf)$/i.test(name))
  .filter((name) => parts.length === 0 || parts.some((part) => name.includes(part)))
const score = await findScore(folder)
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
const page = await browser.newPage({ viewport: { width: 1500, height: 900 } })
page.on("console", (message) => {
  if (message.type() !== "log") console.log(`  ${message.text()}`)
})
await page.route(`${ORIGIN}/**`, (route) => serve(route, folder))
await page.goto(`${ORIGIN}/engines/metafile/fixtures/sheet.html`)
for (const way of ways) mkdirSync(join(out, way), { recursive: true })
const sums = new Map<string, number>()
for (const name of names) await drawRow(page, name)
await page.screenshot({ path: join(out, "sheet.png"), fullPage: true })
await browser.close()
for (const [way, sum] of sums) console.log(`${way}: ${(sum / names.length).toFixed(1)}`)
console.log(join(out, "sheet.png"))

async function drawRow(page: Page, name: string): Promise<void> {
  const drawn = await page.evaluate<Drawn>(`draw(${JSON.stringify(name)})`)
  if (drawn.svg) writeFileSync(join(out!, "svg", `${name}.svg`), drawn.svg)
  const reference = join(folder!, "references", `${name}.png`)
  const captions = ways.map((way) => {
    const url = drawn.pictures[way]
    if (!url) return `${way}: nothing`
    const file = join(out!, way, `${name}.png`)
    writeFileSync(file, Buffer.from(url.slice(url.indexOf(",") + 1), "base64"))
    if (!score || !existsSync(reference)) return way
    const points = score(reference, file)
    sums.set(way, (sums.get(way) ?? 0) + points)
    return `${way}: ${points.toFixed(0)}`
  })
  const title = `${name} (${drawn.milliseconds.toFixed(0)} ms, ${captions.join(", ")})`
  console.log(title)
  await page.evaluate(`show(${JSON.stringify({ name, title, pictures: drawn.pictures })})`)
}

async function findScore(folder: string): Promise<Score | null> {
  const file = join(folder, "score.mjs")
  if (!existsSync(file)) return null
  const module = (await import(pathToFileURL(file).href)) as { readonly likeness: Score }
  return module.likeness
}

/** The engine runs from its sources, so what is edited shows at the next run. */
async function serve(route: Route, folder: string): Promise<void> {
  const path = decodeURIComponent(new URL(route.request().url()).pathname)
  if (path.startsWith("/engines/")) {
    const source = readFileSync(join(import.meta.dirname, "..", path), "utf8")
    return await route.fulfill(
      path.endsWith(".html")
        ? { contentType: "text/html", body: source }
        : { contentType: "text/javascript", body: stripTypeScriptTypes(source) }
    )
  }
  const file = path.startsWith("/fonts/") ? join(FONTS, basename(path)) : join(folder, path)
  return await route.fulfill(existsSync(file) ? { body: readFileSync(file) } : { status: 404 })
}
