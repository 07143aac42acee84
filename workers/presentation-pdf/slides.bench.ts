/*
 * Times the export of decks to PDF and sets each time beside another: 20 slides beside the bare
 * rasterising of the same slides, and 40 slides beside 20. The rasteriser, the faces and the
 * prepared SVG documents are made once while the module loads, so rasterizeAlone spends its time
 * on drawing and PNG encoding alone. The decks have neither pictures nor emoji, and the functions
 * for those just answer null.
 */
import { Resvg } from "@resvg/resvg-wasm"
import { readFileSync } from "node:fs"
import {
  collectPresentationFontFamilies,
  createOpentypeSetup,
  createPresentationFontLoader,
  createPresentationRenderOptions,
  readPptx,
  renderPptxSourceModelToSvg
} from "#engines/presentation/index.ts"
import { type Bench, timed } from "#scripts/measure.ts"
import { provideTestModules } from "../../engines/presentation/drawing/fonts/fixtures/readFonts.ts"
import { chart, shape, textBox } from "../../engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "../../engines/presentation/fixtures/writeDeck.ts"
import { exportPresentationPdf } from "./exportPresentationPdf.ts"
import { prepareSvg } from "./prepareSvg.ts"
import { startRasterizer } from "./startRasterizer.ts"

provideTestModules()
const loadFonts = createPresentationFontLoader(({ path }) =>
  Promise.resolve(new Uint8Array(readFileSync(path)))
)
const loadSystemFont = () => Promise.resolve(null)
const shrinkPicture = () => Promise.resolve(null)
const drawEmoji = () => Promise.resolve(null)
const rasterizer = new Uint8Array(readFileSync("node_modules/@resvg/resvg-wasm/index_bg.wasm"))
// Has to be finished before rasterizeAlone runs, which makes its Resvg directly: the constructor
// throws until the module is initialised.
await startRasterizer(rasterizer)

/**
 * The title and the second bar follow the index, so no two slides are alike: the first has bars of
 * 1 and 0, the twentieth of 1 and 19.
 */
const deckOf = (slideCount: number) =>
  writeDeck({
    slides: Array.from({ length: slideCount }, (_, index) => [
      textBox(`Quarter ${index + 1}`, { at: [1, 0.5, 8, 1] }),
      textBox("What we did, and what comes next. ".repeat(20), { at: [1, 1.5, 5, 5] }),
      shape({
        at: [7, 5, 3, 1.5],
        preset: "roundRect",
        text: "Next",
        paint:
          '<a:solidFill><a:schemeClr val="accent1"/></a:solidFill><a:effectLst><a:outerShdw blurRad="50800" dist="38100"/></a:effectLst>'
      }),
      chart(
        { type: "barChart", categories: ["A", "B"], series: { Cost: [1, index] } },
        { at: [7, 1, 5, 4] }
      )
    ])
  })
const deck = deckOf(20)
const largeDeck = deckOf(40)
const exportDeck = (bytes: Uint8Array) => () =>
  timed(() =>
    exportPresentationPdf(bytes, "", {
      loadFonts,
      loadSystemFont,
      rasterizer,
      drawEmoji,
      shrinkPicture
    })
  )

const model = readPptx(deck)
const faces = await loadFonts(collectPresentationFontFamilies(model))
const options = createPresentationRenderOptions(faces)
const fontBuffers = [...((await createOpentypeSetup(options))?.fontResolver.fontFiles?.() ?? [])]
const { slides } = await renderPptxSourceModelToSvg(model, options)
const documents = slides.map(({ svg }) => prepareSvg(svg))

function rasterizeAlone(): void {
  for (const svg of documents) {
    const resvg = new Resvg(svg, { fitTo: { mode: "zoom", value: 2 }, font: { fontBuffers } })
    const image = resvg.render()
    image.asPng()
    // Both objects hold memory inside WebAssembly, so without these two calls each timed run would
    // leave its pictures there.
    image.free()
    resvg.free()
  }
}

/**
 * Time that grows evenly with the slides doubles from 20 to 40, which 2.5 leaves room for;
 * quadratic growth would make it four times.
 */
export default [
  {
    name: "A PDF of 20 slides, beside their pictures alone",
    measure: exportDeck(deck),
    limit: { times: 1.5, of: () => timed(rasterizeAlone) }
  },
  {
    name: "A PDF of twice as many slides",
    measure: exportDeck(largeDeck),
    limit: { times: 2.5, of: exportDeck(deck) }
  }
] satisfies readonly Bench[]
