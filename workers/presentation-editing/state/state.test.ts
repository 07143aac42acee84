/*
 * Opens a deck of one layout and one slide and compares the prompt of each slide placeholder, in
 * slide order, with what the layout and the placeholder's type call for.
 */
import { expect, it } from "vitest"
import { placeholder, shape } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { Page } from "../fixtures/Page.ts"

it("tells what empty placeholders ask for", async () => {
  const page = new Page()
  const plain = { bold: false, italic: false, typeface: "Carlito" }
  const titleLook = `<a:lvl1pPr><a:defRPr b="1"><a:latin typeface="Georgia"/></a:defRPr></a:lvl1pPr>`
  // The title's look comes from the list style here, and the second placeholder brings its own
  // wording; the slide refers to them by type and by idx.
  const layout = {
    shapes: [
      shape({
        placeholder: `type="title"`,
        textXml: `<a:bodyPr/><a:lstStyle>${titleLook}</a:lstStyle><a:p/>`
      }),
      shape({ placeholder: `idx="1" hasCustomPrompt="1"`, text: "Our goals\nin three words" })
    ]
  }
  // The last two expect no prompt: one is a date, the other already has text.
  const slide = [
    placeholder(`type="title"`),
    placeholder(`idx="1"`),
    placeholder(`type="pic" idx="2"`),
    placeholder(`type="dt" idx="3"`),
    placeholder(`type="body" idx="4"`, "Said")
  ]
  await page.open(writeDeck({ layouts: [layout], slides: [slide] }))
  const { elements } = page.slides.get(page.slideIds[0]!)!
  // Georgia is asked for and Gelasio expected, as the letters name the face that is drawn.
  expect(elements.map(({ placeholderPrompt }) => placeholderPrompt)).toEqual([
    { content: "title", text: null, letters: { ...plain, bold: true, typeface: "Gelasio" } },
    { content: "text", text: "Our goals\nin three words", letters: plain },
    { content: "picture", text: null, letters: plain },
    undefined,
    undefined
  ])
})
