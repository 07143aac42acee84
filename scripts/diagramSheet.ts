import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs"
import { basename, extname, join } from "node:path"
import { openDiagramPage } from "./diagramPage.ts"

// Draws the sample diagrams beside what another renderer makes of them, all on one sheet:
//   node scripts/diagramSheet.ts OUT [PART_OF_A_NAME ...] [--dark] [--narrow]
// OUT gets sheet.png and each diagram as SVG.
const SAMPLES = "engines/diagrams/samples"

const args = process.argv.slice(2)
const [out, ...parts] = args.filter((arg) => !arg.startsWith("--"))
if (!out) {
  console.error("Usage: diagramSheet OUT [PART_OF_A_NAME ...] [--dark] [--narrow]")
  process.exit(1)
}
mkdirSync(out, { recursive: true })
const theme = args.includes("--dark") ? "dark" : "light"
const page = await openDiagramPage(args.includes("--narrow") ? 800 : 1600)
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
await page.context().browser()?.close()
console.log(join(out, "sheet.png"))
