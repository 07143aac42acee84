/*
 * Times the drawing of one generated deck against a plain pass over the same bytes, which unzips
 * them and parses their XML. The deck is written once, when the module loads, so neither
 * measurement includes making it. The limit is a multiple of that pass rather than a fixed time,
 * so both sides vary with the machine.
 */
import { unzipSync } from "fflate"
import { readFileSync } from "node:fs"
import { SaxesParser } from "saxes"
import { createPresentationFontLoader } from "#engines/presentation/index.ts"
import { type Bench, timed } from "#scripts/measure.ts"
import { provideTestModules } from "../../engines/presentation/drawing/fonts/fixtures/readFonts.ts"
import { table, textBox } from "../../engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "../../engines/presentation/fixtures/writeDeck.ts"
import { renderPresentationPreview } from "./renderPresentationPreview.ts"

provideTestModules()
const loadFonts = createPresentationFontLoader(({ path }) =>
  Promise.resolve(new Uint8Array(readFileSync(path)))
)
const loadSystemFont = () => Promise.resolve(null)

/**
 * Slides and rows count from 0 within the cells: on the slide titled "Results of quarter 5", row 3
 * holds "12" and "7 %".
 */
const deck = writeDeck({
  slides: Array.from({ length: 25 }, (_, index) => [
    textBox(`Results of quarter ${index + 1}`, { at: [1, 0.3, 10, 0.8] }),
    table(
      Array.from({ length: 12 }, (_, row) => [
        "Region",
        "Sales of the year",
        `${row * index}`,
        "Costs",
        `${row + index} %`,
        "grew a little"
      ]),
      { at: [1, 1.5, 11, 5], styleId: "{5C22544A-7EE6-4342-B048-85BDC9FD1C3A}" }
    )
  ])
})

/**
 * Without handlers the parser drops what it reads.
 */
function lookThrough(): void {
  for (const [name, bytes] of Object.entries(unzipSync(deck)))
    if (/\.(xml|rels)$/.test(name)) new SaxesParser().write(new TextDecoder().decode(bytes)).close()
}

export default [
  {
    name: "25 slides with tables drawn for their preview, against fflate and saxes",
    measure: () => timed(() => renderPresentationPreview(deck, {}, { loadFonts, loadSystemFont })),
    // The fastest other way to bring such a deck into a page takes 27 times as long as these.
    limit: { times: 25, of: () => timed(lookThrough) }
  }
] satisfies readonly Bench[]
