import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs"
import { stripTypeScriptTypes } from "node:module"
import { basename, extname, join } from "node:path"
import { chromium, type Route } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"

// Draws the sample diagrams beside what another renderer makes of them, all on one sheet:
//   node scripts/diagramSheet.ts OUT [PART_OF_A_NAME ...] [--dark] [--narrow]
// OUT gets sheet.png and each diagram as SVG.
const ORIGIN = "http://diagrams.localhost"
const SAMPLES = "engines/diagrams/samples"
const types: Readonly<Record<string, string>> = {
  ".css": "text/css",
  ".html": "text/html",
  ".woff2": "font/woff2"
}

const args = process.argv.slice(2)
const [out, ...parts] = args.filter((arg) => !arg.startsWith("--"))
if (!out) {
  console.error("Usage: diagramSheet OUT [PART_OF_A_NAME ...] [--dark] [--narrow]")
  process.exit(1)
}
mkdirSync(out, { recursive: true })
const theme = args.includes("--dark") ? "dark" : "light"
const width = args.includes("--narrow") ? 800 : 1600
const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
const page = await browser.newPage({ viewport: { width, height: 900 } })
page.on("pageerror", (error) => console.log(`  ${error.stack ?? error.message}`))
await page.route(`${ORIGIN}/**`, serve)
await page.goto(`${ORIGIN}/engines/diagrams/fixtures/sheet.html`)
await page.waitForFunction("globalThis.isReady")
for (const file of readdirSync(SAMPLES).toSorted()) {
  const name = basename(file, extname(file))
  if (parts.length > 0 && !parts.some((part) => name.includes(part))) continue
  const source = readFileSync(join(SAMPLES, file), "utf8")
  const request = JSON.stringify({ name, source, theme })
  const drawn = await page.evaluate<{ svg: string; milliseconds: number; problem: string }>(
    `draw(${request})`
  )
  if (drawn.svg) writeFileSync(join(out, `${name}.svg`), drawn.svg)
  console.log(`${name}: ${drawn.milliseconds.toFixed(1)} ms ${drawn.problem}`)
}
await page.screenshot({ path: join(out, "sheet.png"), fullPage: true })
await browser.close()
console.log(join(out, "sheet.png"))

/** The engine runs from its sources, so what is edited shows at the next run. */
async function serve(route: Route): Promise<void> {
  const path = decodeURIComponent(new URL(route.request().url()).pathname)
  const file = join(import.meta.dirname, "..", path)
  if (!existsSync(file)) return await route.fulfill({ status: 404 })
  if (extname(file) !== ".ts") {
    const contentType = types[extname(file)] ?? "text/javascript"
    return await route.fulfill({ contentType, body: readFileSync(file) })
  }
  const body = stripTypeScriptTypes(readFileSync(file, "utf8"))
  return await route.fulfill({ contentType: "text/javascript", body })
}
