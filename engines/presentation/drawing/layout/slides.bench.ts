/*
 * Times the drawing of very long texts in a box of about 630 by 420 pixels, with autofit on. One
 * limit is relative and shows how time grows with length; the others are fixed.
 */
import { type Bench, timed } from "#scripts/measure.ts"
import { googleFont, provideTestModules } from "../fonts/fixtures/readFonts.ts"
import { createOpentypeSetupFromBuffers } from "../fonts/registry/createOpentypeSetup.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import type { RendererRun, RendererTextBody } from "../model/RendererText.ts"
import { renderTextBody } from "./drawing/renderTextBody.ts"
import { aParagraph, aRun, aTextBody } from "./fixtures/aTextBody.ts"

provideTestModules()
/**
 * The runs ask for Calibri, but the one font loaded is Carlito, whose letters have the same
 * widths.
 */
const setup = await createOpentypeSetupFromBuffers([
  { name: "Carlito", data: googleFont("Carlito_400Regular") }
])
const frame = { extentWidth: 6_000_000, extentHeight: 4_000_000 }
const inCalibri = (text: string) => aRun(text, { fontFamily: "Calibri", fontSize: 18 })
const textOf = (...runs: readonly RendererRun[]) =>
  aTextBody([aParagraph(runs)], { autoFit: "normAutofit" })

const words = "alpha beta, Gamma delta-epsilon. "
const page = textOf(inCalibri(words.repeat(4000)))
const twoPages = textOf(inCalibri(words.repeat(8000)))
const longWord = textOf(inCalibri("x".repeat(100_000)))
const manyRuns = textOf(...Array.from({ length: 50_000 }, () => inCalibri("ab ")))

function draw(text: RendererTextBody): void {
  // A new context for each drawing, so nothing kept in one can speed up the next.
  const context = createRendererContext({
    textMeasurer: setup!.measurer,
    textPathFontResolver: setup!.fontResolver
  })
  renderTextBody(text, frame, context)
}

export default [
  {
    name: "Twice as much text in one box",
    // Time in step with length would give 2, time growing with its square 4, so 2.5 leaves room
    // for noise only.
    measure: () => timed(() => draw(twoPages)),
    limit: { times: 2.5, of: () => timed(() => draw(page)) }
  },
  {
    name: "A word of 100,000 letters",
    measure: () => timed(() => draw(longWord)),
    limit: 2000
  },
  {
    name: "A text of 50,000 runs",
    measure: () => timed(() => draw(manyRuns)),
    limit: 4000
  }
] satisfies readonly Bench[]
