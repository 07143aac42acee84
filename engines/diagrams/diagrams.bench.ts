/*
 * Times our drawing of each sample and of generated flowcharts against Mermaid's, and weighs both
 * scripts after compression. One page, opened when the module loads, serves all timings. Each
 * timing first makes sources whose texts carry a running number, then hands them to that page as
 * JSON.
 */
import { readFileSync } from "node:fs"
import { join, resolve } from "node:path"
import { gzipSync } from "node:zlib"
import { build, type Rolldown } from "vite"
import { openDiagramPage } from "#scripts/diagramPage.ts"
import type { Bench } from "#scripts/measure.ts"

/** For each sample a word in its texts: with a number behind it, the texts are new. */
const samples: Readonly<Record<string, string>> = {
  architecture: "Web",
  block: "Kitchen",
  c4: "Borrows",
  class: "borrows",
  er: "takes",
  flowchart: "Delivered",
  gantt: "Shelves",
  git: "Oops",
  journey: "desk",
  kanban: "Paint",
  mindmap: "Thyme",
  packet: "Checksum",
  pie: "Wholesale",
  quadrant: "Lavender",
  radar: "Boskoop",
  sankey: "Wood",
  sequence: "Still",
  state: "confirmed",
  treemap: "Carrots",
  xychart: "Litres"
}
const drawings = 50
const page = await openDiagramPage()
/**
 * Shared by all makers of sources and never set back, so no two runs get the same texts.
 */
let count = 0

const time = (isOurs: boolean, sources: readonly string[]): Promise<number> =>
  page.evaluate<number>(`time(${JSON.stringify({ isOurs, sources })})`)

function withNewTexts(source: string, word: string): readonly string[] {
  // The number is taken once for a whole copy, so a name that occurs twice stays one name: "Web"
  // is "Web0" throughout one copy and "Web1" throughout the next.
  return Array.from({ length: drawings }, () => source.replaceAll(word, `${word}${count++}`))
}

function steps(length: number): readonly string[] {
  const run = count++
  const lines = Array.from({ length }, (_, index) => {
    const text = `s${index}[Step ${index} of run ${run}]`
    // Step 5 hangs on 5 - 1 - 1 = 3, step 7 also on 3, which gives branches. Step 0 would point at
    // itself, so its line is dropped below.
    const from = `s${Math.max(0, index - 1 - (index % 4))}`
    return index % 7 === 3 ? `${from} -->|then| ${text}` : `${from} --> ${text}`
  })
  return [`graph TD\n${lines.slice(1).join("\n")}`]
}

function against(name: string, times: number, make: () => readonly string[]): Bench {
  return {
    name: `${name}, against mermaid`,
    measure: () => time(true, make()),
    limit: { times, of: () => time(false, make()) },
    runs: 5
  }
}

export default [
  ...Object.entries(samples).map(([name, word]) => {
    const source = readFileSync(join(import.meta.dirname, "samples", `${name}.mmd`), "utf8")
    return against(`${name}, ${drawings} times`, 1, () => withNewTexts(source, word))
  }),
  against("a flowchart of 100 steps", 1, () => steps(100)),
  against("a flowchart of 800 steps", 2, () => steps(800)),
  {
    name: "compressed script of all diagrams",
    measure: measureScript,
    unit: "KB",
    limit: {
      times: 0.5,
      // Found from the working directory, unlike the entry of our own build.
      of: () => gzipSync(readFileSync("node_modules/mermaid/dist/mermaid.min.js")).length / 1000
    },
    runs: 1
  }
] satisfies readonly Bench[]

async function measureScript(): Promise<number> {
  const entry = resolve(import.meta.dirname, "index.ts")
  const built = (await build({
    configFile: false,
    logLevel: "error",
    build: { write: false, minify: true, lib: { entry, formats: ["es"] } }
  })) as readonly Rolldown.RolldownOutput[]
  // Only chunks have code; an asset counts as nothing.
  const scripts = built
    .flatMap(({ output }) => output)
    .map((part) => ("code" in part ? part.code : ""))
  return gzipSync(scripts.join("")).length / 1000
}
