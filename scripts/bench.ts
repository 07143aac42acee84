import { globSync, mkdtempSync, rmSync } from "node:fs"
import { tmpdir } from "node:os"
import { join, resolve } from "node:path"
import { pathToFileURL } from "node:url"
import { bringBrowser } from "./bringBrowser.ts"
import { buildApp } from "./buildApp.ts"
import type { Bench } from "./measure.ts"

// `npm run bench` measures everything, `npm run bench -- AREA …` only those areas.
const areas = process.argv.slice(2)
const files = globSync("**/*.bench.{ts,tsx}", { exclude: ["node_modules", "dist"] }).filter(
  (file) => areas.length === 0 || areas.some((area) => file.endsWith(`/${area}.bench.ts`))
)
if (files.length === 0) {
  console.error(`Nothing is measured under the name ${areas.join(", ")}`)
  process.exit(1)
}
await bringBrowser()
await buildApp()

// Whatever is measured keeps its files in here, and so do the programs that it starts.
const folder = mkdtempSync(join(tmpdir(), "bench-"))
process.env["TMPDIR"] = folder

let isWithinLimits = true
try {
  for (const file of files.toSorted()) isWithinLimits = (await reportAll(file)) && isWithinLimits
} finally {
  // After the benches have ended their programs, which would write on.
  process.once("exit", () => rmSync(folder, { recursive: true, force: true, maxRetries: 5 }))
}
process.exit(isWithinLimits ? 0 : 1)

/** What can't be measured counts as too slow, and keeps nobody from measuring the rest. */
async function reportAll(file: string): Promise<boolean> {
  let isWithin = true
  try {
    const { default: benches } = (await import(pathToFileURL(resolve(file)).href)) as {
      default: readonly Bench[]
    }
    for (const bench of benches) isWithin = (await report(bench)) && isWithin
    return isWithin
  } catch (error) {
    console.error(`${file} ended:`, error)
    return false
  }
}

async function report({ name, measure, limit, unit = "ms", runs = 7 }: Bench): Promise<boolean> {
  const other = typeof limit === "number" ? null : limit
  const values: number[] = []
  const others: number[] = []
  // Taken in turns, so that a busy moment of the machine hits both sides.
  for (let run = runs > 1 ? -2 : 0; run < runs; run++) {
    const value = await measure()
    const otherValue = other ? await other.of() : 0
    if (run < 0) continue
    values.push(value)
    others.push(otherValue)
  }
  const value = median(values)
  const highest = typeof limit === "number" ? limit : limit.times * median(others)
  const isOver = value > highest
  console.log(
    `${name}: ${digits(value)} ${unit} (${digits(highest)} ${unit})${isOver ? " OVER" : ""}`
  )
  return !isOver
}

function median(values: readonly number[]): number {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN
}

function digits(value: number): string {
  return value >= 100 ? value.toFixed(0) : value.toPrecision(3)
}
