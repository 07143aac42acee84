/*
 * Plays edits of pictures and backgrounds through a Page and checks what comes of them. The tests
 * open a small deck that writeDeck makes, apply intents and compare the answer, which is a word or
 * two such as "changed 1" or "deck-full". What an edit did is then read from the page's own
 * elements and slides, from the saved file, or from both, since the markup and the number of media
 * files can be seen in the file alone. The sizes given to open set how much a deck may grow.
 */
import { unzipSync } from "fflate"
import { expect, it } from "vitest"
import { picture, textBox } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import { Page } from "./fixtures/Page.ts"

/**
 * The eight bytes with which a PNG file begins, and then whatever tells one picture from another.
 * Two calls with the same numbers give equal bytes, on which the counts of media files below rest.
 */
const png = (...content: readonly number[]) =>
  Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10, ...content)
const bounds = { x: 10, y: 20, width: 30, height: 40 }
/**
 * Crops are shares cut off from each side, so this one cuts nothing. Tests spread it and set the
 * sides that they need.
 */
const whole = { left: 0, top: 0, right: 0, bottom: 0 }

/**
 * The markup is of the first slide, but the media are those of the whole file, so that their
 * number also shows whether slides share a picture.
 */
const partsOf = async (page: Page) => {
  const parts = unzipSync(await page.save())
  return {
    slide: new TextDecoder().decode(parts["ppt/slides/slide1.xml"]),
    media: Object.keys(parts).filter((path) => path.includes("media/"))
  }
}

it("puts in pictures, of which the file has each once", async () => {
  const page = new Page()
  await page.open(writeDeck({ slides: [[picture(png(1))], []] }))
  const [slideId, other] = page.slideIds as [string, string]
  const add = (bytes: Uint8Array<ArrayBuffer>, to = slideId) =>
    page.apply({
      kind: "image.add",
      slideId: to,
      bounds,
      picture: { bytes, name: `A "cat"` },
      crop: { ...whole, left: 0.25 }
    })
  expect(await add(png(2))).toBe("changed 1")
  // The deck's own picture is element 0, and the new one lies after it.
  expect(page.element(1)).toMatchObject({ kind: "image", bounds, canTransform: true })
  expect(page.drawing.match(/<image /g)).toHaveLength(2)
  // These bytes are in the deck from the beginning, and those for the other slide came with the
  // first edit. Four pictures on two slides thus need two media files.
  await add(png(1))
  await add(png(2), other)
  const { slide, media } = await partsOf(page)
  expect(media).toHaveLength(2)
  // The quotes of the name have to be escaped within the attribute. A share of 0.25 is written as
  // 25000 of 100000, and the sides of which nothing is cut are left out.
  expect(slide).toMatch(/descr="A &quot;cat&quot;".*<a:srcRect l="25000"\/>/)
  // A header of another format, with no picture after it, is refused.
  expect(await add(new TextEncoder().encode("GIF89a"))).toBe("editor-failed")
})

it("puts another picture in the place of one, whose copy stays", async () => {
  const page = new Page()
  // An outline and a tiled fill are things that a new picture must not take away from the old one.
  const paint = `<a:ln w="9525"/>`
  const tiled = `<a:tile/>`
  await page.open(
    writeDeck({
      slides: [
        [
          picture(png(1), "image/png", { paint }),
          picture(png(1)),
          picture(png(1), "image/png", { fill: tiled })
        ]
      ]
    })
  )
  // Read before anything is replaced, as the new picture has to fill the same place.
  const { bounds: place } = page.element(0)
  const replace = (at: number, content: number) =>
    page.apply({
      kind: "image.replace",
      target: page.target(at),
      picture: { bytes: png(content), name: "Our <new> cat" },
      crop: { ...whole, top: 0.1, bottom: 0.1 }
    })
  expect(await replace(0, 2)).toBe("changed 1")
  expect(page.element(0)).toMatchObject({ kind: "image", bounds: place })
  expect(await replace(2, 2)).toBe("changed 1")
  const { slide, media } = await partsOf(page)
  // Cut after each picture, so that an expectation can't be met by the markup of a neighbour.
  const [first, second, third] = slide.split("</p:pic>")
  // XML demands that "<" is escaped in an attribute but leaves ">" free, so both ways of writing
  // it will do. The outline has to come through the exchange.
  expect(first).toMatch(
    /descr="Our &lt;new(&gt;|>) cat".*<a:srcRect t="10000" b="10000"\/>.*<a:ln w="9525"/
  )
  // It began with the same bytes as the first, yet neither the new picture nor its crop may reach
  // it.
  expect(second).not.toContain("srcRect")
  expect(third).toContain(tiled)
  // The second still shows png(1) while the first and the third share png(2), which makes two
  // files.
  expect(media).toHaveLength(2)
})

it("takes no picture that makes the file too large, in place of a small one neither", async () => {
  const page = new Page()
  const deck = writeDeck({ slides: [[textBox("One")]] })
  // Leaves room for 2000 bytes more than the deck has now.
  await page.open(deck, deck.length + 2000)
  const slideId = page.slideIds[0]!
  const show = (bytes: Uint8Array<ArrayBuffer>) =>
    page.apply({
      kind: "slide.background",
      slideId,
      background: { kind: "picture", picture: { bytes, name: "x" } }
    })
  expect(await show(png(1))).toBe("changed 1")
  const before = await page.save()
  // Random bytes hardly get smaller in a zip, so 4000 of them can't fit into the room of 2000,
  // where a run of equal bytes might. Giving up the small picture frees far too little.
  expect(await show(png(...crypto.getRandomValues(new Uint8Array(4000))))).toBe("deck-full")
  // What is refused leaves no trace: the file is the same to the byte, with the small picture
  // still in it.
  expect(await page.save()).toEqual(before)
})

it("takes no word more than a full deck has room for", async () => {
  const page = new Page()
  const deck = writeDeck({ slides: [[textBox("One")]] })
  // So little room that a short word fits, but no further parts of a file.
  await page.open(deck, deck.length + 300)
  const slideId = page.slideIds[0]!
  const write = (text: string) => page.apply({ kind: "slide.notes", slideId, text })
  const type = (text: string) =>
    page.apply({
      kind: "text.replaceRuns",
      target: {
        ...page.target(0),
        paragraphId: page.element(0).textParagraphs[0]!.target.paragraphId
      },
      paragraphCount: 1,
      runs: [{ fromRunIndex: 0, text }]
    })
  expect(await write("Notes need a master of their own")).toBe("deck-full")
  // An edit that was refused doesn't stand in the way of a later one that fits.
  expect(await type("Two")).toBe("changed 1")
  // Words that differ, such as "0 63z c7y", because text that repeats itself would shrink to
  // almost nothing in the zip.
  const long = Array.from({ length: 400 }, (_, place) => (place * 7919).toString(36)).join(" ")
  expect(await type(long)).toBe("deck-full")
  expect((await page.save()).length).toBeLessThan(deck.length + 300)
})

it("shows another part of an inherited background, as pale as it was, on that slide alone", async () => {
  const page = new Page()
  const pale = `<a:alphaModFix amt="30000"/>`
  // Negative insets let the picture reach beyond the slide: by a whole width on the left and by a
  // quarter of the height below.
  const stretch = `<a:stretch><a:fillRect l="-100000" b="-25000"/></a:stretch>`
  const master = {
    shapes: [picture(png(1))],
    background: `<p:bgPr><a:blipFill><a:blip r:embed="rId3">${pale}</a:blip>${stretch}</a:blipFill><a:effectLst/></p:bgPr>`
  }
  await page.open(writeDeck({ master, slides: [[], []] }))
  const [slideId, other] = page.slideIds as [string, string]
  const background = (id = slideId) => page.slides.get(id)!.background
  const set = (choice: IntentOf<"slide.background">["background"]) =>
    page.apply({ kind: "slide.background", slideId, background: choice })
  // The picture is 2 slides wide with 1 of them hidden on the left, which is 1 / 2 = 0.5. It is
  // 1.25 slides high with 0.25 hidden below, which is 0.25 / 1.25 = 0.2.
  const inherited = { kind: "image", crop: { ...whole, left: 0.5, bottom: 0.2 } }
  expect(background()).toEqual(inherited)
  const crop = { ...whole, top: 0.4, right: 0.1 }
  expect(await set({ kind: "crop", crop })).toBe("changed 1")
  expect([background(), background(other)]).toEqual([{ kind: "image", crop }, inherited])
  // To show the whole picture is a choice of the slide too, and must not be taken for a return to
  // the inherited crop.
  await set({ kind: "crop", crop: whole })
  expect(background()).toEqual({ kind: "image", crop: whole })
  const { slide, media } = await partsOf(page)
  // The slide now has a background of its own, so the paleness has to be copied from the master
  // along with the picture.
  expect(slide).toContain(pale)
  expect(media).toHaveLength(1)

  await set({ kind: "color", color: { kind: "scheme", scheme: "accent2" } })
  expect(background()).toEqual({ kind: "color", color: "ED7D31" })
  // Takes off what the slide has of its own, after which the master's crop shows again.
  await set({ kind: "none" })
  expect(background()).toEqual(inherited)
  expect(await set({ kind: "none" })).toBe("")
})

it("keeps the colours that a slide gives to the picture of its theme", async () => {
  const page = new Page()
  // "phClr" stands for whatever colour the reference to this theme fill brings along, so it has a
  // meaning only together with that reference.
  const duotone = `<a:duotone><a:schemeClr val="phClr"><a:shade val="20000"/></a:schemeClr><a:prstClr val="white"/></a:duotone>`
  const picturesOfTheme = `<a:blipFill><a:blip r:embed="rId1">${duotone}</a:blip><a:stretch/></a:blipFill>`
  const LINK = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
  // The master's background is a reference: index 1001 means the first background fill of the
  // theme, and the tinted accent1 is the colour handed to it.
  await page.open(
    writeDeck({
      master: {
        shapes: [picture(png(1))],
        background: `<p:bgRef idx="1001"><a:schemeClr val="accent1"><a:tint val="9000"/></a:schemeClr></p:bgRef>`
      },
      theme: {
        formatScheme: `<a:fmtScheme><a:bgFillStyleLst>${picturesOfTheme}</a:bgFillStyleLst></a:fmtScheme>`
      },
      slides: [[]],
      parts: {
        "ppt/theme/_rels/theme1.xml.rels": `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="${LINK}/image" Target="../media/image4.png"/></Relationships>`
      }
    })
  )
  const slideId = page.slideIds[0]!
  const crop = { ...whole, top: 0.5 }
  await page.apply({ kind: "slide.background", slideId, background: { kind: "crop", crop } })
  expect(page.slides.get(slideId)!.background).toEqual({ kind: "image", crop })
  // With a fill of its own the slide no longer has a reference to fill in "phClr", so the colour
  // is written out: first the tint of the reference, then the shade of the theme.
  expect((await partsOf(page)).slide).toContain(
    `<a:duotone><a:schemeClr val="accent1"><a:tint val="9000"/><a:shade val="20000"/></a:schemeClr>`
  )
})
