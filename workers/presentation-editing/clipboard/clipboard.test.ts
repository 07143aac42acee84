/*
 * Copies elements and slides out of decks made by fixtures, pastes them into the same or another
 * deck, and checks the state that the page gets and the parts of the saved file. The helpers go
 * through a page as an editor would: a copy is asked for by place, its clipboard is parsed with
 * the shared schema, and a paste is applied as an intent. Slide ids are read anew from the page
 * after each change, because places shift when slides are added. The last test covers adding empty
 * slides up to the limit.
 */
import { unzipSync } from "fflate"
import { describe, expect, it } from "vitest"
import {
  chart,
  connector,
  group,
  picture,
  placeholder,
  shape,
  table,
  textBox
} from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import {
  type ElementClipboard,
  elementClipboardSchema,
  type SlideClipboard,
  slideClipboardSchema
} from "#shared/records/presentations/clipboards.ts"
import { diagramName } from "#shared/records/presentations/diagramNames.ts"
import { Page } from "../fixtures/Page.ts"

const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 0])

/**
 * Four slides at most, so that the last test reaches the limit after a few adds.
 */
async function opened(...deck: Parameters<typeof writeDeck>): Promise<Page> {
  const page = new Page({ maxSlideCount: 4 })
  await page.open(writeDeck(...deck))
  return page
}

/**
 * A clipboard that breaks its schema fails here. Null, the answer when nothing can stand alone, is
 * passed on unparsed.
 */
async function copy(page: Page, ...places: readonly number[]): Promise<ElementClipboard | null> {
  const targets = places.map((place) => page.target(place))
  const answer = await page.ask({ id: 7, kind: "copy", targets })
  if (answer.status === "error" || answer.value.kind !== "copy") throw new Error("not copied")
  const { clipboard } = answer.value
  return clipboard && elementClipboardSchema.parse(clipboard)
}

async function copySlide(page: Page, place: number) {
  const answer = await page.ask({ id: 7, kind: "copySlide", slideId: page.slideIds[place]! })
  if (answer.status === "error" || answer.value.kind !== "copySlide") throw new Error("not copied")
  const { clipboard, isComplete } = answer.value
  return { clipboard: slideClipboardSchema.parse(clipboard), isComplete }
}

const elementsOf = (page: Page, place: number) => page.slides.get(page.slideIds[place]!)!.elements

/**
 * The target is the first slide of the page, and with the default offset the elements keep their
 * coordinates.
 */
const pasteElements = (page: Page, clipboard: ElementClipboard | null, offset = { x: 0, y: 0 }) =>
  page.apply({
    kind: "elements.paste",
    slideId: page.slideIds[0]!,
    clipboard: clipboard!,
    offset
  })

/**
 * Goes behind the first slide, or with null becomes the first one of an empty deck.
 */
const pasteSlide = (page: Page, clipboard: SlideClipboard) =>
  page.apply({ kind: "slide.paste", afterSlideId: page.slideIds[0] ?? null, clipboard })

describe("copied elements", () => {
  it("come to another deck with all that they show, and stay glued to each other", async () => {
    // The group shows its child space of 1 by 1 in a frame of 2 by 2, so this box is seen at twice
    // its size.
    const inside = textBox("inside", { at: [2, 2, 1, 1] })
    const from = await opened({
      slides: [
        [
          shape({ id: 2, at: [1, 1, 1, 1] }),
          connector({ id: 3, from: 2, to: 9 }),
          picture(png),
          table([["a", "b"]]),
          group([inside], { at: [4, 4, 2, 2], childSpace: [2, 2, 1, 1] }),
          chart({ type: "pieChart", categories: [], series: {} })
        ]
      ]
    })
    // Place 6 is the chart, which can't be copied. Alone it gives null, while among others, as in
    // the next copy, it is just left out.
    expect(await copy(from, 6)).toBeNull()
    const copied = await copy(from, 0, 1, 2, 3, 5, 6)
    const to = await opened({ slides: [[textBox("there", { id: 2 })]], isStrict: true })
    expect(await pasteElements(to, copied, { x: 10, y: 20 })).toBe("changed 1")
    const pasted = elementsOf(to, 0).slice(1)
    expect(pasted.map(({ kind }) => kind)).toEqual([
      "shape",
      "connector",
      "image",
      "table",
      "shape"
    ])
    // One unit of the fixture comes out as 96, so the box lands at 96 + 10 = 106 and 96 + 20 =
    // 116.
    expect(pasted[0]!.bounds).toEqual({ x: 106, y: 116, width: 96, height: 96 })
    // Out of its group it is as large as it was seen.
    expect(pasted[4]!.bounds).toEqual({ x: 394, y: 404, width: 192, height: 192 })
    // This deck already had an element with id 2, so the line has to follow the pasted box and not
    // the old number. Its other end named id 9, which did not come along, and is loose.
    expect(pasted[1]!.lineConnections).toEqual({
      start: { elementId: pasted[0]!.elementId, siteIndex: 0 }
    })
    expect(to.media).toHaveLength(1)
    // The same picture comes a second time, and the saved file must still hold it once.
    await pasteElements(to, copied)
    const media = Object.keys(unzipSync(await to.save())).filter((path) => path.includes("media"))
    expect(media).toHaveLength(1)
  })

  it("look as they did on their layout, and take a free place of the other one", async () => {
    // Place, anchor, alignment and font size stand on the layout alone. The slide's own title has
    // only its text, so a copy must carry them along to look the same elsewhere.
    const layoutTitle = shape({
      placeholder: `type="ctrTitle"`,
      at: [2, 3, 5, 2],
      textXml: `<a:bodyPr anchor="b"/><a:lstStyle><a:lvl1pPr algn="r"><a:defRPr sz="6000"/></a:lvl1pPr></a:lstStyle><a:p/>`
    })
    const page = await opened({
      layouts: [{ shapes: [layoutTitle] }, { shapes: [placeholder(`type="title"`)] }],
      slides: [{ shapes: [placeholder(`type="ctrTitle"`, "Big")] }, { layout: 1 }]
    })
    const copied = await copy(page, 0)
    // The first slide still has its title, the second is empty and lies on the other layout.
    for (const slideId of page.slideIds) {
      await page.apply({
        kind: "elements.paste",
        slideId,
        clipboard: copied!,
        offset: { x: 0, y: 0 }
      })
    }
    // From the layout: 2 * 96 = 192 and 3 * 96 = 288 for the place, and a size of 6000 hundredths
    // of a point is 60.
    const look = {
      bounds: { x: 192, y: 288, width: 480, height: 192 },
      textFrame: { anchor: "bottom" },
      textParagraphs: [{ align: "right", runs: [{ computed: { fontSize: 60 } }] }]
    }
    // On the first slide the copy stands behind the original, on the second it is the first
    // element.
    expect([elementsOf(page, 0)[1], elementsOf(page, 1)[0]]).toMatchObject([look, look])
    const parts = unzipSync(await page.save())
    const placeholders = [1, 2].map((slide) =>
      Array.from(
        new TextDecoder().decode(parts[`ppt/slides/slide${slide}.xml`]).matchAll(/<p:ph [^>]*>/g),
        ([written]) => written
      )
    )
    // Where the original holds the title place, the copy gets an idx that the layout does not
    // have. On the other slide the place is free, and the copy changes its type from ctrTitle to
    // title to fill it.
    expect(placeholders).toEqual([
      [`<p:ph type="ctrTitle"/>`, `<p:ph type="ctrTitle" idx="4294967295"/>`],
      [`<p:ph type="title"/>`]
    ])
  })

  it("are parts of a diagram once on a slide", async () => {
    const name = diagramName({ diagramId: "flow", part: "node", key: "start & end" })
    const page = await opened({ slides: [[shape({ name })], []] })
    const copied = await copy(page, 0)
    await pasteElements(page, copied)
    // The original stays the node of the diagram. Its twin becomes a plain shape, as one slide
    // can't have the same part twice.
    expect(elementsOf(page, 0).map(({ diagram }) => diagram?.part)).toEqual(["node", undefined])
    await page.apply({
      kind: "elements.paste",
      slideId: page.slideIds[1]!,
      clipboard: copied!,
      offset: { x: 0, y: 0 }
    })
    // Nothing on this slide has that name yet, so the copy remains a node.
    expect(elementsOf(page, 1)[0]!.diagram?.part).toBe("node")
  })

  it("lead to pages of the web alone", async () => {
    const page = await opened({ slides: [[textBox("x")]] })
    const copied = (await copy(page, 0))!
    const link = { kind: "external", id: "rId1" } as const
    const type = "http://schemas.openxmlformats.org/officeDocument/2006/relationships/hyperlink"
    // Writes a link into the copied XML by hand: the shape declares the r prefix, the self-closed
    // cNvPr is opened to take the click, and the relationship rId1 gives the target.
    const linked = (target: string, click = `r:id="rId1"`): ElementClipboard => ({
      ...copied,
      relationships: [{ ...link, type, target }],
      elements: copied.elements.map(({ xml, bounds }) => ({
        bounds,
        xml: xml
          .replace("<p:sp ", `<p:sp xmlns:r="${type.replace("/hyperlink", "")}" `)
          .replace(/(<p:cNvPr [^>]*)\/>/, `$1><a:hlinkClick ${click}/></p:cNvPr>`)
      }))
    })
    // A local file, a script, a scheme without a host and an address without a scheme are each
    // refused.
    for (const target of ["file:///C:/a.exe", "javascript:alert(1)", "https://", "//other/a"]) {
      expect(await pasteElements(page, linked(target))).toBe("editor-failed")
    }
    // The address would do, but the action that starts a program has the paste refused.
    const program = linked("https://a.example", `r:id="rId1" action="ppaction://program"`)
    expect(await pasteElements(page, program)).toBe("editor-failed")
    expect(await pasteElements(page, linked("mailto:a@b.example"))).toBe("changed 1")
  })
})

describe("a copied slide", () => {
  it("has its places and its pictures on a layout of another deck", async () => {
    const transition = `<p:transition spd="slow"><p:wipe dir="r"/></p:transition>`
    const from = await opened({
      layouts: [
        { type: "title" },
        { type: "obj", shapes: [shape({ placeholder: `type="title"`, at: [1, 2, 3, 1] })] }
      ],
      slides: [
        {
          layout: 1,
          shapes: [placeholder(`type="title"`, "Fish"), picture(png)],
          more: transition
        }
      ]
    })
    const { clipboard, isComplete } = await copySlide(from, 0)
    expect(isComplete).toBe(true)
    // Neither layout here has a title place, so the bounds checked below must have come with the
    // slide.
    const to = await opened({ layouts: [{}, { type: "obj" }], slides: [] })
    expect(await pasteSlide(to, clipboard)).toBe("changed 1")
    expect(to.slides.get(to.slideIds[0]!)!.transition).toBe("wipe")
    expect(elementsOf(to, 0)).toMatchObject([
      { bounds: { x: 96, y: 192, width: 288, height: 96 }, textParagraphs: [{ text: "Fish" }] },
      { kind: "image" }
    ])
    const links = new TextDecoder().decode(
      unzipSync(await to.save())["ppt/slides/_rels/slide1.xml.rels"]
    )
    // The second layout is the one of type obj, like the layout that the slide had before.
    expect(links).toContain("slideLayout2.xml")
  })

  it("says when something stays behind", async () => {
    const pie = chart({ type: "pieChart", categories: [], series: {} })
    const page = await opened({ slides: [[textBox("x"), pie], []] })
    const { clipboard, isComplete } = await copySlide(page, 0)
    // The chart stays behind, and the flag tells so although the rest is copied.
    expect(isComplete).toBe(false)
    await pasteSlide(page, clipboard)
    expect(elementsOf(page, 1).map(({ kind }) => kind)).toEqual(["shape"])
    // The pasted slide went in at place 1, so the empty one has moved from there to place 2.
    const slideId = page.slideIds[2]!
    await page.apply({ kind: "slide.notes", slideId, text: "Say hello" })
    // Its notes alone make the copy incomplete.
    expect((await copySlide(page, 2)).isComplete).toBe(false)
  })
})

it("gives a deck its first slide, and then more behind it, with numbers where others have them", async () => {
  const number = placeholder(`type="sldNum" idx="4"`, "1")
  const page = await opened({
    layouts: [
      { type: "title", shapes: [placeholder(`type="ctrTitle"`)] },
      {
        type: "obj",
        shapes: [placeholder(`type="title"`), placeholder(`type="body" idx="1"`), number]
      }
    ],
    slides: []
  })
  const add = async (afterSlideId: string | null) =>
    await page.apply({ kind: "slide.add", afterSlideId, placement: "insert" })
  expect(await add(null)).toBe("changed 1")
  // The first slide of a deck takes the title layout with its single place.
  expect(elementsOf(page, 0)).toHaveLength(1)
  const [first] = page.slideIds as [string]
  // Somebody was faster.
  expect(await add(null)).toBe("changed 2")
  // Null was asked for again, but the deck has a slide by now. The new one goes behind it and
  // takes the obj layout: title and body, without the number, as numbers are not shown yet.
  expect(elementsOf(page, 1)).toHaveLength(2)
  expect(page.slideIds[0]).toBe(first)
  await page.apply({ kind: "deck.slideNumbers", isShown: true })
  await add(first)
  // With numbers switched on, a new slide brings the third place of its layout, too.
  expect(elementsOf(page, 1)).toHaveLength(3)
  await add(first)
  // This would be the fifth slide where four are allowed, so the edit is refused and the deck
  // keeps its four.
  expect(await add(first)).toBe("editor-failed")
  expect(page.slideIds).toHaveLength(4)
})
