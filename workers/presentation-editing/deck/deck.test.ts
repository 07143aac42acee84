/*
 * Checks changes that concern a whole deck: background, slide numbers and text sizes. Each test
 * writes a small deck, opens it in a Page of its own and applies intents to it. What came of them
 * is read back from the described deck, from the slides that the page holds, or from the saved
 * file. The two slides of the shared deck differ on purpose in layout, background and title size,
 * so that a change reaching just one of them is noticed.
 */
import { unzipSync } from "fflate"
import { describe, expect, it } from "vitest"
import { connector, placeholder, shape } from "#engines/presentation/fixtures/deckElements.ts"
import { type Deck, type DeckElement, writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { DeckState } from "#shared/records/presentations/PresentationState.ts"
import { Page } from "../fixtures/Page.ts"

const colored = (hex: string) =>
  `<p:bgPr><a:solidFill><a:srgbClr val="${hex}"/></a:solidFill><a:effectLst/></p:bgPr>`
/**
 * Sizes are written in hundredths of a point: 4000 is 40 points.
 */
const level = (number: number, size: number) =>
  `<a:lvl${number}pPr><a:defRPr sz="${size}"/></a:lvl${number}pPr>`

/** A layout with larger titles and a number of its own, and one without any. */
const deck: Deck = {
  master: {
    shapes: [
      placeholder(`type="title"`, "Title"),
      placeholder(`type="body"`, "One"),
      shape({ placeholder: `type="sldNum" idx="4"`, at: [9, 7, 2, 0.4], text: "#" })
    ],
    textStyles: `<p:titleStyle>${level(1, 4000)}</p:titleStyle><p:bodyStyle>${level(1, 2000)}${level(2, 1600)}</p:bodyStyle>`
  },
  layouts: [
    {
      background: colored("111111"),
      shapes: [
        shape({
          placeholder: `type="ctrTitle"`,
          textXml: `<a:bodyPr/><a:lstStyle>${level(1, 6000)}</a:lstStyle><a:p/>`
        }),
        placeholder(`type="sldNum" idx="4"`)
      ]
    },
    { shapes: [placeholder(`type="title"`), placeholder(`type="body" idx="1"`)] }
  ],
  slides: [
    { layout: 0, shapes: [placeholder(`type="ctrTitle"`, "Big")] },
    {
      layout: 1,
      background: colored("222222"),
      shapes: [
        placeholder(`type="title"`, "Small"),
        shape({
          placeholder: `type="body" idx="1"`,
          textXml: `<a:bodyPr/><a:p><a:r><a:t>a</a:t></a:r></a:p><a:p><a:pPr lvl="1"/><a:r><a:t>b</a:t></a:r></a:p>`
        })
      ]
    }
  ]
}

/**
 * A new page for each call, so that no test sees the changes of another.
 */
async function opened(): Promise<Page> {
  const page = new Page()
  await page.open(writeDeck(deck))
  return page
}

/**
 * Throws instead of returning undefined, so a failed answer isn't mistaken for a deck that lacks
 * something.
 */
async function deckOf(page: Page): Promise<DeckState> {
  const answer = await page.ask({ id: 7, kind: "describeDeck" })
  if (answer.status === "success" && answer.value.kind === "describeDeck") return answer.value.deck
  throw new Error("not described")
}

const elementsOf = (page: Page, place: number) => page.slides.get(page.slideIds[place]!)!.elements
/**
 * One size for each paragraph, taken from its first run; undefined where a paragraph has no runs.
 */
const sizesOf = (page: Page, place: number) =>
  elementsOf(page, place).flatMap(({ textParagraphs }) =>
    textParagraphs.map(({ runs }) => runs[0]?.computed.fontSize)
  )

/** Shrinks to its box. */
const shrinking = (lines: string) =>
  shape({
    placeholder: `idx="1"`,
    at: [1, 1, 4, 1],
    textXml: `<a:bodyPr><a:normAutofit/></a:bodyPr><a:p><a:r><a:t>${lines}</a:t></a:r></a:p>`
  })

/** As PowerPoint has a text with a formula: once for itself, once for programs that know none. */
const inTwoWays =
  (element: DeckElement): DeckElement =>
  (part) => {
    // Both branches hold the same element, so a change to just one of them would leave the two
    // apart.
    const xml = typeof element === "string" ? element : element(part)
    return `<mc:AlternateContent xmlns:mc="http://schemas.openxmlformats.org/markup-compatibility/2006"><mc:Choice xmlns:a14="http://schemas.microsoft.com/office/drawing/2010/main" Requires="a14">${xml}</mc:Choice><mc:Fallback>${xml}</mc:Fallback></mc:AlternateContent>`
  }

describe("what all slides have in common", () => {
  it("is one background, whatever layouts and slides had", async () => {
    const page = await opened()
    // Null because the slides differ: the first shows the 111111 of its layout, the second its own
    // 222222.
    expect((await deckOf(page)).background).toBeNull()
    const color = { kind: "srgb", hex: "ABCDEF" } as const
    const background = { kind: "color", color } as const
    expect(await page.apply({ kind: "deck.background", background })).toBe("changed 1,changed 2")
    expect((await deckOf(page)).background).toEqual({ kind: "color", color: "ABCDEF" })
    // One undo has to bring back both backgrounds, the inherited one and the slide's own.
    await page.apply({ kind: "history.undo" })
    expect([...page.slides.values()].map((slide) => slide.background)).toEqual([
      { kind: "color", color: "111111" },
      { kind: "color", color: "222222" }
    ])
  })

  it("are slide numbers, with the place and look that the template has", async () => {
    const page = await opened()
    // No slide shows a number yet, so the position can come only from the templates. The master's
    // box is the one that is given a place here.
    expect((await deckOf(page)).slideNumbers).toMatchObject({
      isShown: false,
      position: "bottomRight"
    })
    const numbers = (
      intent: Omit<Extract<PresentationIntent, { kind: "deck.slideNumbers" }>, "kind">
    ) => page.apply({ kind: "deck.slideNumbers", ...intent })
    await numbers({ isShown: true, position: "topLeft", format: { fontSize: 9 } })
    // A number that was just added is the last element of its slide. The first slide's layout has
    // a placeholder for it, the second's has none, so both ways of placing it are covered.
    const shown = [0, 1].map((place) => elementsOf(page, place).at(-1)!)
    // The small gap that the master's box had below it is now the gap above it, and is the same on
    // both slides.
    expect(shown.map(({ bounds }) => bounds!.y)).toEqual([9.6, 9.6].map((y) => expect.closeTo(y)))
    expect(shown.map(({ textParagraphs: [text] }) => [text!.text, text!.align])).toEqual([
      ["1", "left"],
      ["2", "left"]
    ])
    expect((await deckOf(page)).slideNumbers).toMatchObject({
      isShown: true,
      position: "topLeft",
      fontSize: 9
    })
    await numbers({ isShown: false })
    // Just the numbers are gone: one title is left on the first slide, a title and a body on the
    // second.
    expect([0, 1].map((place) => elementsOf(page, place).length)).toEqual([1, 2])
  })

  it("is known of a template without any placeholder, too", async () => {
    const page = new Page()
    const { textStyles } = deck.master!
    // Only text styles, no shapes in the master and none on the slide, so place and index of the
    // number have to come from the defaults.
    await page.open(writeDeck({ master: { textStyles: textStyles! }, slides: [[]] }))
    await page.apply({ kind: "deck.slideNumbers", isShown: true })
    // In the corner, not where its box begins.
    expect(elementsOf(page, 0)[0]!.textParagraphs[0]!.align).toBe("right")
    const format = { fontSize: 9, color: { kind: "srgb", hex: "FF0000" } } as const
    await page.apply({ kind: "deck.slideNumbers", isShown: true, position: "topCenter", format })
    // Title and body sizes are still the 4000 and 2000 of the master's text styles; formatting the
    // numbers must not touch them.
    expect(await deckOf(page)).toMatchObject({
      title: { fontSize: 40, typeface: "Calibri Light" },
      body: { fontSize: 20, typeface: "Calibri" },
      slideNumbers: { isShown: true, position: "topCenter", color: "FF0000", fontSize: 9 }
    })
  })

  it("are sizes at which texts still fit their boxes", async () => {
    const page = new Page()
    // The same box with a few letters and with thirty words. At 24 points only the second has to
    // shrink.
    await page.open(
      writeDeck({ ...deck, slides: [[shrinking("Short")], [shrinking("Long ".repeat(30))]] })
    )
    await page.apply({ kind: "deck.textStyle", role: "body", format: { fontSize: 24 } })
    // Looks into the saved file, since the scale must be written there for other programs to show
    // the text the same way.
    const parts = unzipSync(await page.save())
    const fits = [1, 2].map(
      (number) =>
        new TextDecoder()
          .decode(parts[`ppt/slides/slide${number}.xml`])
          .match(/normAutofit[^>]*/)![0]
    )
    // The match stops before the closing bracket, so "normAutofit/" means an element without
    // attributes: the short text got no scale at all.
    expect(fits).toEqual(["normAutofit/", expect.stringContaining(`fontScale="`)])
  })

  it("changes also where some drawing can't be changed", async () => {
    const number = placeholder(`type="sldNum" idx="4"`, "#")
    // The first slide has its text and number wrapped in alternate content. On the second, a
    // connector is attached to the number by its id.
    const slides = [
      [inTwoWays(shrinking("Long ".repeat(30))), inTwoWays(number)],
      [shape({ placeholder: `type="sldNum" idx="4"`, text: "#", id: 2 }), connector({ to: 2 })]
    ]
    const page = new Page()
    await page.open(writeDeck({ ...deck, slides }))
    const format = { fontSize: 24 }
    for (const intent of [
      { kind: "deck.textStyle", role: "body", format },
      { kind: "deck.slideNumbers", position: "topLeft", format },
      { kind: "deck.slideNumbers", isShown: false }
    ] as const) {
      // Each intent must still change what it can, instead of failing as a whole because of one
      // drawing.
      expect(await page.apply(intent)).toContain("changed")
    }
    // Both wrapped drawings stay on the first slide. On the second the number is removed although
    // a connector is attached to it, which leaves one element.
    expect([0, 1].map((place) => elementsOf(page, place).length)).toEqual([2, 1])
  })

  it("are the sizes of texts, in the proportions that the template has", async () => {
    const page = await opened()
    // The 60 comes from the first layout's own title style, 40 from the master's; 20 and 16 are
    // the first two body levels.
    expect([sizesOf(page, 0), sizesOf(page, 1)]).toEqual([[60], [40, 20, 16]])
    await page.apply({ kind: "deck.textStyle", role: "title", format: { fontSize: 20 } })
    await page.apply({ kind: "deck.textStyle", role: "body", format: { fontSize: 25 } })
    await page.lookAround()
    // Titles go from 40 to 20, a growth of 0.5, so the layout's 60 becomes 30. Body texts go from
    // 20 to 25, a growth of 1.25, so the second level's 16 becomes 20.
    expect([sizesOf(page, 0), sizesOf(page, 1)]).toEqual([[30], [20, 25, 20]])
    expect(await deckOf(page)).toMatchObject({ title: { fontSize: 20 }, body: { fontSize: 25 } })
  })
})
