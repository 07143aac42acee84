import { unzipSync } from "fflate"
import { SaxesParser } from "saxes"
import { type Bench, timed } from "#scripts/measure.ts"
import { aReport } from "./fixtures/aReport.ts"
import { writeDeck } from "./fixtures/writeDeck.ts"
import { readPptx } from "./index.ts"

const report = aReport({ slides: 25 })
const longReport = aReport({ slides: 100 })
const twiceAsLong = aReport({ slides: 200 })
const oneTagRepeated = writeDeck({ slides: [["<p:sp/>".repeat(380_000)]] })

/** What nobody can save: the archive unpacked and its XML looked through once. */
function lookThrough(deck: Uint8Array): void {
  for (const [name, bytes] of Object.entries(unzipSync(deck)))
    if (/\.(xml|rels)$/.test(name)) new SaxesParser().write(new TextDecoder().decode(bytes)).close()
}

export default [
  {
    name: "A deck of 25 slides read, against fflate and saxes",
    measure: () => timed(() => readPptx(report)),
    limit: { times: 3, of: () => timed(() => lookThrough(report)) }
  },
  {
    name: "Twice as many slides read",
    measure: () => timed(() => readPptx(twiceAsLong)),
    limit: { times: 2.5, of: () => timed(() => readPptx(longReport)) }
  },
  {
    name: "A slide of one tag, 380,000 times",
    measure: () => timed(() => readPptx(oneTagRepeated)),
    limit: 2000
  }
] satisfies readonly Bench[]
