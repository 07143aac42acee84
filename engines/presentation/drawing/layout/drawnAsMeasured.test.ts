/*
 * Lays out a text body, renders the same body to SVG, and compares the bounds of each laid-out
 * line with the character boxes that a real browser reports. Layout and drawing get the same body,
 * frame and context, so both start from equal input. Lines are paired by index, so they must be
 * drawn in the order in which they were laid out.
 */
import { chromium } from "playwright"
import { expect, it } from "vitest"
import { findBrowser } from "../../../../desktop-shell/browser/findBrowser.ts"
import { googleFont, provideTestModules, readFontFile } from "../fonts/fixtures/readFonts.ts"
import { createOpentypeSetupFromBuffers } from "../fonts/registry/createOpentypeSetup.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { aFrame, aShape, aSlide } from "../svg/fixtures/sampleSlides.ts"
import { renderSlide } from "../svg/renderSlide.ts"
import { layoutTextBody } from "./body/layoutTextBody.ts"
import { aParagraph, aRun, aTextBody } from "./fixtures/aTextBody.ts"

/**
 * Has pairs that kerning moves and ff, fi and ffl that a font may join, so widths added up letter
 * by letter can go wrong. The blank at the end keeps words apart when the text is repeated.
 */
const long = "AVATAR: Te To, “11” fifty waffles after baffling offices. "
const latin = { fontFamily: "Calibri", fontSize: 18 }
const arabic = { ...latin, fontFamilyCs: "B Nazanin" }

it("draws lines in a browser as wide as they were laid out", async () => {
  provideTestModules()
  const faces = [
    { name: "Carlito", data: googleFont("Carlito_400Regular") },
    { name: "Carlito Bold", data: googleFont("Carlito_700Bold") },
    { name: "Carlito Italic", data: googleFont("Carlito_400Regular_Italic") },
    { name: "Source Code Pro", data: googleFont("SourceCodePro_400Regular") },
    { name: "DejaVu Sans", data: readFontFile("dejavu-fonts-ttf/ttf/DejaVuSans.ttf") }
  ]
  const setup = await createOpentypeSetupFromBuffers(faces)
  const context = createRendererContext({
    textMeasurer: setup!.measurer,
    textPathFontResolver: setup!.fontResolver
  })
  // The Consolas paragraph must stay second to last, and it and the last one must fit on one line
  // each, because its width is looked up by counting from the end.
  const textBody = aTextBody([
    aParagraph([aRun(long, latin), aRun(long, { ...latin, bold: true })]),
    aParagraph([aRun(long.repeat(3), { ...latin, italic: true })], { align: "justify" }),
    aParagraph([aRun(long, { ...latin, cap: "small", charSpacing: 2 }), aRun("x2", latin)]),
    aParagraph([aRun("سلام دنیا، این یک متن ", arabic), aRun("XML 2017", latin)], {
      align: "right",
      rightToLeft: true
    }),
    aParagraph([aRun("سلام دنیا", { ...arabic, charSpacing: -1 }), aRun("XML", latin)]),
    aParagraph([aRun("const answer = 42", { ...latin, fontFamily: "Consolas" })]),
    aParagraph([aRun("한국어 보고서 2024 日本語。", latin)])
  ])
  const transform = aFrame(0, 0, 500, 500)
  const { lines } = layoutTextBody(textBody, transform, context)!
  const size = { width: 500, height: 500 }
  const svg = await renderSlide(aSlide([aShape({ transform, textBody })]), size, context)
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  try {
    const page = await browser.newPage()
    await page.setContent(svg)
    const drawn = await page.evaluate(async () => {
      // Until the fonts have loaded, the boxes could be those of a fallback font.
      await document.fonts.ready
      // A line has a text for each face.
      const lines = Map.groupBy(document.querySelectorAll("text"), (text) => text.getAttribute("y"))
      return Array.from(lines.values(), (texts) => {
        const boxes = texts.flatMap((text) => {
          // Joined letters that stand closer are drawn narrower.
          const { a = 1, e = 0 } = text.transform.baseVal.consolidate()?.matrix ?? {}
          // The extents leave out the text's own transform, so its scale and shift are applied by
          // hand. Without a transform these are 1 and 0.
          return Array.from({ length: text.getNumberOfChars() }, (_, index) => {
            const { x, width } = text.getExtentOfChar(index)
            return { x: a * x + e, width: a * width }
          })
        })
        // In right-to-left text the first character is not the leftmost, so the edges are searched
        // for among all boxes.
        return {
          left: Math.min(...boxes.map(({ x }) => x)),
          right: Math.max(...boxes.map(({ x, width }) => x + width))
        }
      })
    })
    // The loop below runs over the laid-out lines, so a surplus drawn line would go unnoticed
    // without this.
    expect(drawn.length).toBe(lines.length)
    // Consolas has 1126 of 2048 units for each letter.
    expect(lines.at(-2)!.bounds.width).toBeCloseTo((17 * 24 * 1126) / 2048, 0)
    // With zero digits, each edge may be off by less than half a pixel.
    for (const [index, { bounds }] of lines.entries()) {
      expect(drawn[index]!.left).toBeCloseTo(bounds.x, 0)
      expect(drawn[index]!.right).toBeCloseTo(bounds.x + bounds.width, 0)
    }
  } finally {
    // Runs after a failed expectation too, or the browser process would stay behind.
    await browser.close()
  }
})
