/*
 * Checks the widths that advanceWidth computes against those of a real browser. Each font file is
 * parsed here, handed to a page as base64, loaded there as a FontFace and used to lay out the same
 * texts in an SVG element. Both sides measure at size 100, and the widths must agree once rounded.
 */
import { chromium } from "playwright"
import { expect, it } from "vitest"
import { findBrowser } from "../../../../desktop-shell/browser/findBrowser.ts"
import { uint8ArrayToBase64 } from "../../base/base64.ts"
import { googleFont, parseFont, readFontFile } from "./fixtures/readFonts.ts"

const texts = [
  "AVATAR Te To 11 2011 (1.1) 1111",
  "attention, fifty waffles after baffling offices",
  "-> 3x4 **bold** 10:30",
  "Žluťoučký kůň — «příliš» ÀÉÎ",
  "ΑΥΤΟ Ελληνικά; Тут Гудок Ух",
  "Latin سلام دنیا 2011 שלום → b\u0301"
]

it("measures text as browsers draw it", async () => {
  const browser = await chromium.launch({ executablePath: findBrowser() ?? "chromium" })
  try {
    const page = await browser.newPage()
    await page.setContent('<svg><text xml:space="preserve" /></svg>')
    const files = [
      googleFont("Carlito_400Regular"),
      googleFont("Inter_700Bold"),
      googleFont("Roboto_400Regular_Italic"),
      readFontFile("dejavu-fonts-ttf/ttf/DejaVuSans.ttf")
    ]
    for (const file of files) {
      const font = await parseFont(file)
      // A browser would draw a character the font lacks with another font, so texts with such
      // characters are left out for this file.
      const drawable = texts.filter((text) =>
        Array.from(text).every((char) => font.glyphIndex(char))
      )
      const drawn = await page.evaluate(
        async ({ base64, drawable }) => {
          const bytes = Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))
          const face = await new FontFace("Drawn", bytes).load()
          // All files share the family name "Drawn", so the face of the previous one has to go
          // first.
          document.fonts.clear()
          document.fonts.add(face)
          const element = document.querySelector("text")!
          element.style.cssText = "font: 100px Drawn; white-space: pre"
          return drawable.map((text) => {
            element.textContent = text
            return element.getComputedTextLength()
          })
        },
        { base64: uint8ArrayToBase64(font.file()), drawable }
      )
      // Without this, a font that lost its texts to the filter would pass by comparing two empty
      // lists.
      expect(drawable.length).toBeGreaterThan(2)
      expect(drawable.map((text) => Math.round(font.advanceWidth(text, 100)))).toEqual(
        drawn.map(Math.round)
      )
    }
  } finally {
    await browser.close()
  }
})
