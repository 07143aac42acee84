/*
 * Tests the editor as its page meets it: a small deck is written and opened in a Page, intents are
 * applied, and the elements, the saved file or the answer is checked. The answer is "changed 1"
 * for a step on one slide, an empty string where nothing had to change, and a code where the
 * intent was refused. Elements are picked by their place on the first slide, counted from back to
 * front, with a group ahead of what it holds. Places given to the fixtures are in inches, and come
 * back as 96 units each. Most tests build on their own earlier steps, so the order of calls
 * matters.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate"
import { describe, expect, it } from "vitest"
import {
  type Box,
  connector,
  group,
  picture,
  placeholder,
  shape,
  textBox
} from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { readPptx } from "#engines/presentation/index.ts"
import { findNewDeckFaults } from "#scripts/findDeckFaults.ts"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import { presentationIntentSchema } from "#shared/records/presentations/PresentationIntent.ts"
import type { ParagraphState } from "#shared/records/presentations/PresentationState.ts"
import { Page } from "./fixtures/Page.ts"

const png = new Uint8Array([137, 80, 78, 71, 13, 10, 26, 10, 0])
/**
 * On the first slide the text box is at place 0, the shape at 1 and the picture at 2, so a newly
 * added element comes at 3. Tests count on these places.
 */
const deck = writeDeck({
  slides: [[textBox("Fish", { id: 2 }), shape({ id: 3 }), picture(png, "image/png")], [shape({})]]
})

/**
 * Each test takes a page of its own, since edits and their history stay with it. The bytes of the
 * deck are shared and serve as the state to compare with.
 */
const opened = async (): Promise<Page> => {
  const page = new Page()
  await page.open(deck)
  return page
}

describe("an open deck", () => {
  it("takes words and moves, and is saved as it is shown", async () => {
    const page = await opened()
    expect(page.media).toHaveLength(1)
    const { target } = page.element(0).textParagraphs[0]!
    // Both new runs take their look from run 0, the only one there was, and the patch makes just
    // the second one bold.
    const typed = await page.apply({
      kind: "text.replaceRuns",
      target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
      paragraphCount: 1,
      runs: [
        { fromRunIndex: 0, text: "Fish &" },
        { fromRunIndex: 0, text: " chips\nand\vpeas", patch: { bold: true } }
      ]
    })
    const transform = { x: 10, y: 20, width: 30, height: 40 }
    const moved = await page.apply({
      kind: "shape.transform",
      transforms: [{ target: page.target(1), transform, rotation: 90 }]
    })
    expect([typed, moved]).toEqual(["changed 1", "changed 1"])
    // The newline began a second paragraph, while the vertical tab stayed within its own.
    expect(page.element(0).textParagraphs.map(({ text }) => text)).toEqual([
      "Fish & chips",
      "and\vpeas"
    ])
    expect(page.element(1)).toMatchObject({ bounds: transform, rotation: 90 })
    expect(page.drawing).toContain("chips")

    const saved = await page.save()
    const [parts, before] = [unzipSync(saved), unzipSync(deck)]
    // Parts are compared by their bytes. A part that the deck did not have would fail too, because
    // equals throws when it is given undefined.
    const isChanged = (name: string) => !Buffer.from(parts[name]!).equals(before[name]!)
    expect(Object.keys(parts).filter(isChanged)).toEqual(["ppt/slides/slide1.xml"])
    const again = new Page()
    await again.open(saved)
    expect(again.slides).toEqual(page.slides)
    // The picture had its address already.
    expect(page.media).toHaveLength(1)

    // Two intents were applied, so two steps lead back. The files are compared unpacked, which
    // leaves out how the archive itself was written.
    await page.apply({ kind: "history.undo" })
    await page.apply({ kind: "history.undo" })
    expect(unzipSync(await page.save())).toEqual(before)
  })

  it("goes back over a save, also for who has only the saved file", async () => {
    const page = await opened()
    // The copy becomes the second slide, and the deletion then takes the picture from the first
    // one. Both are in the saved file.
    await page.apply({ kind: "slide.duplicate", slideId: page.slideIds[0]! })
    await page.apply({ kind: "shape.delete", targets: [page.target(2)] })
    const saved = await page.save()
    // Two steps back and one forward leave the copy in place and the picture undeleted, so the
    // history now stands before the state that was saved.
    await page.apply({ kind: "history.undo" })
    await page.apply({ kind: "history.undo" })
    await page.apply({ kind: "history.redo" })
    await page.apply({ kind: "slide.notes", slideId: page.slideIds[1]!, text: "Fish" })
    await page.apply({ kind: "history.undo" })
    await page.apply({ kind: "history.redo" })
    const later = new Page()
    await later.open(saved)
    // The second page has only the saved bytes and catches up by these changes. Cloning and
    // parsing them first shows that they hold nothing that a message or the schema would refuse.
    for (const change of page.changes) {
      await later.apply(presentationIntentSchema.parse(structuredClone(change)))
    }
    await page.lookAround()
    await later.lookAround()
    // The saved file lacks the picture, so the second page can only have it from the changes.
    expect(page.element(2).kind).toBe("image")
    expect(later.slideIds).toEqual(page.slideIds)
    expect(later.slides).toEqual(page.slides)
  })

  it("keeps a paragraph whole whose file has the end of a line within a text", async () => {
    const page = new Page()
    const run = "<a:r><a:t>one\n two</a:t></a:r>"
    await page.open(writeDeck({ slides: [[shape({ textXml: `<a:bodyPr/><a:p>${run}</a:p>` })]] }))
    const [{ text, target }] = page.element(0).textParagraphs as [ParagraphState]
    // The text goes back as it was read, with one more letter. Had its line end been read as "\n",
    // this would split the paragraph in two, as a typed newline does.
    await page.apply({
      kind: "text.replaceRuns",
      target: { ...page.target(0), ...target },
      paragraphCount: 1,
      before: text,
      runs: [{ fromRunIndex: 0, text: `${text}!` }]
    })
    expect(page.element(0).textParagraphs.map((paragraph) => paragraph.text)).toEqual([
      "one\v two!"
    ])
  })

  // The field shows the number of the slide it stands on, so a copy of the slide tells a field
  // from a plain digit.
  it("keeps the number of a slide in a text that somebody writes on", async () => {
    const page = new Page()
    const number = `<a:fld id="{1}" type="slidenum"><a:t>‹#›</a:t></a:fld>`
    const textXml = `<a:bodyPr/><a:p><a:r><a:t>Page </a:t></a:r>${number}</a:p>`
    await page.open(writeDeck({ slides: [[shape({ textXml })]] }))
    const [{ text, runs, target }] = page.element(0).textParagraphs as [ParagraphState]
    expect([text, runs[1]?.isField]).toEqual(["Page 1", true])
    // Two runs are taken from run 1, the field, as when somebody types a digit right beside the
    // number. Only one of them may stay a field.
    await page.apply({
      kind: "text.replaceRuns",
      target: { ...page.target(0), ...target },
      paragraphCount: 1,
      before: text,
      runs: [
        { fromRunIndex: 0, text: "Slide " },
        { fromRunIndex: 1, text: "1" },
        { fromRunIndex: 1, text: "1" }
      ]
    })
    await page.apply({ kind: "slide.duplicate", slideId: page.slideIds[0]! })
    const texts = page.slideIds.map((id) => page.slides.get(id)!.elements[0]!.textParagraphs[0])
    // On the copy the first digit has become 2 and the second is still 1. Two fields would give
    // "Slide 22", and none would give "Slide 11" again.
    expect(texts.map((paragraph) => paragraph?.text)).toEqual(["Slide 11", "Slide 21"])
  })

  it("refuses what has gone, and goes on", async () => {
    const page = new Page()
    await page.open(
      writeDeck({ slides: [[textBox("a"), shape({ id: 3 }), connector({ id: 4, from: 3 })]] })
    )
    const target = page.target(1)
    expect(await page.apply({ kind: "shape.delete", targets: [target] })).toBe("changed 1")
    // The shape is gone by now, and the refusal makes no step: the one undo that follows brings
    // the shape back, under the same target as before.
    expect(await page.apply({ kind: "shape.delete", targets: [target] })).toBe("stale-shape-target")
    expect(await page.apply({ kind: "history.undo" })).toBe("changed 1")
    expect(page.target(1)).toEqual(target)
  })
})

it("gives several elements their look in one step", async () => {
  const page = await opened()
  const slideId = page.slideIds[0]!
  const bounds = { x: 10, y: 20, width: 300, height: 100 }
  await page.apply({ kind: "shape.add", slideId, bounds, shape: "rect" })
  const fill = { kind: "solid", color: { kind: "srgb", hex: "C0FFEE" } } as const
  // Place 0 is the text box of the deck, and place 3 the rectangle that was just added.
  const places = [0, 3]
  // A function, since the elements must be read anew after every step.
  const fills = () => places.map((place) => page.element(place).shapeStyle!.fill)
  const before = fills()
  await page.apply({
    kind: "elements.format",
    changes: places.map((place) => ({
      kind: "shape.style",
      target: page.target(place),
      patch: { fill }
    }))
  })
  expect(fills()).toEqual([fill, fill])
  // One undo has to take back both fills, which it would not if each change were a step of its
  // own.
  await page.apply({ kind: "history.undo" })
  expect(fills()).toEqual(before)
})

it("draws, styles and orders shapes, and drops a text box that stayed empty", async () => {
  const page = await opened()
  const slideId = page.slideIds[0]!
  const bounds = { x: 10, y: 20, width: 300, height: 100 }
  await page.apply({ kind: "shape.add", slideId, bounds, shape: "roundRect" })
  expect(page.element(3)).toMatchObject({ bounds, cornerRadius: 12.5 })
  const patch = {
    fill: { kind: "solid", color: { kind: "srgb", hex: "C0FFEE", alpha: 0.5 } },
    outline: { kind: "none" },
    outlineWidth: 2.5,
    outlineDash: "sysDot"
  } as const
  const target = page.target(3)
  await page.apply({ kind: "shape.style", target, patch: { ...patch, cornerRadius: 20 } })
  expect(page.element(3)).toMatchObject({ shapeStyle: patch, cornerRadius: 20 })
  // From place 3 the shape goes one back to 2, then behind all others to 0. Its target stays the
  // same throughout, because it names the element and not the place.
  await page.apply({ kind: "shape.order", target, order: "backward" })
  expect(page.target(2)).toEqual(target)
  await page.apply({ kind: "shape.order", target, order: "back" })
  expect(page.target(0)).toEqual(target)

  await page.apply({ kind: "shape.addTextBox", slideId, bounds })
  // The box takes the height of one line instead of the 100 that was asked for. With a precision
  // of -1 the height may be up to 5 away from 36, which leaves room for differences between fonts.
  expect(page.element(4).bounds).toMatchObject({ width: 300, height: expect.closeTo(36, -1) })
  const empty = { kind: "shape.deleteEmptyTextBox", target: page.target(4) } as const
  // Place 1 now holds the text box with "Fish", which has words and therefore stays.
  expect(await page.apply({ ...empty, target: page.target(1) })).toBe("")
  expect(await page.apply(empty)).toBe("changed 1")
  // Unlike shape.delete, this answers with nothing, not with a stale target, when the box has gone
  // already.
  expect(await page.apply(empty)).toBe("")
  const order = () => [0, 1, 2, 3].map((place) => page.element(place).elementId)
  const ordered = order()
  // This is the step that the undo below must reach, past a text box that is added, saved and
  // dropped in between.
  await page.apply({ kind: "shape.order", target, order: "front" })
  await page.apply({ kind: "shape.addTextBox", slideId, bounds })
  await page.save()
  await page.apply({ ...empty, target: page.target(4) })
  // It has left no trace: what is taken back is what was done before.
  await page.apply({ kind: "history.undo" })
  expect(order()).toEqual(ordered)
  // A shape of an unknown kind is answered with a code, and the call does not throw.
  const unknown = { kind: "shape.add", slideId, bounds, shape: "fish" } as const
  expect(await page.apply(unknown)).toBe("editor-failed")
})

/**
 * Ids 2 and 3 are the boxes at its ends, so a deck with this line must have shapes with these ids.
 * The turn is written as attributes, such as a rotation or a flip.
 */
const gluedLine = (turn: string, at: Box) => connector({ id: 4, from: 2, to: 3, at, turn })

it("formats all of a text, and takes bullets off and on as its list has them", async () => {
  const page = await opened()
  const target = page.target(0)
  const format = { bold: true, fontSize: 10.5, typeface: "Georgia" }
  const bulleted = () => page.element(0).textParagraphs.map((paragraph) => paragraph.bulleted)
  const formatElement = { kind: "text.formatElement", target } as const
  await page.apply({ ...formatElement, align: "center", bulleted: true, patch: format })
  expect(page.element(0).textParagraphs[0]).toMatchObject({
    align: "center",
    runs: [{ text: "Fish", computed: format }]
  })
  expect(bulleted()).toEqual([true])
  expect(page.drawing).toContain("•")
  // The paragraph has its bullet already, so nothing changes and no step is made.
  expect(await page.apply({ ...formatElement, bulleted: true })).toBe("")
  await page.apply({ ...formatElement, bulleted: false })
  expect(bulleted()).toEqual([false])
  // A size out of range refuses the whole intent.
  const tooLarge = { ...formatElement, patch: { fontSize: 5000 } }
  expect(await page.apply(tooLarge)).toBe("editor-failed")
})

// The direction is set only where the text turns from one script to the other. Arabic that was
// already written from the left is a choice to be kept, so its paragraph gets no properties at
// all.
it.each([
  { when: "in place of English", before: "Fish", properties: ` algn="r" rtl="1"` },
  { when: "behind Arabic that an author set from the left", before: "سمك", properties: undefined }
])("lets a text run from the right that begins in Arabic $when", async ({ before, properties }) => {
  const page = new Page()
  await page.open(writeDeck({ slides: [[textBox(before)]] }))
  const { target } = page.element(0).textParagraphs[0]!
  await page.apply({
    kind: "text.replaceRuns",
    target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
    paragraphCount: 1,
    runs: [{ fromRunIndex: 0, text: "سمك من Bergen." }]
  })
  const slide = strFromU8(unzipSync(await page.save())["ppt/slides/slide1.xml"]!)
  // The group holds the attributes of the first empty paragraph properties element. Where there is
  // no such element, exec gives null and the result is undefined, as the second case expects.
  expect(/<a:pPr([^>]*)\/>/.exec(slide)?.[1]).toBe(properties)
})

it("gives a link the colour that somebody chose for it", async () => {
  const page = new Page()
  const link = `<a:rPr><a:hlinkClick action="ppaction://hlinkshowjump?jump=nextslide"/></a:rPr>`
  const textXml = `<a:bodyPr/><a:p><a:r>${link}<a:t>Next</a:t></a:r></a:p>`
  const before = writeDeck({ slides: [[shape({ textXml })]] })
  await page.open(before)
  // The second round meets a run that already has a chosen colour, which has to be replaced and
  // not joined by another.
  for (const hex of ["C0FFEE", "123456"]) {
    const patch = { color: { kind: "srgb", hex } } as const
    await page.apply({ kind: "text.formatElement", target: page.target(0), patch })
    expect(page.element(0).textParagraphs[0]!.runs[0]!.computed.color).toEqual(patch.color)
  }
  expect(await findNewDeckFaults(before, await page.save())).toEqual([])
})

/**
 * Replaces the whole text of the first element. The paragraphs are counted anew at each call:
 * after "One\nTwo\nThree" there are three, and all of them must go when "One" is typed again.
 */
const typed = async (page: Page, text: string) => {
  const { textParagraphs } = page.element(0)
  await page.apply({
    kind: "text.replaceRuns",
    target: { ...textParagraphs[0]!.target, slideId: page.slideIds[0]!, slideNumber: 1 },
    paragraphCount: textParagraphs.length,
    runs: [{ fromRunIndex: 0, text }]
  })
}

describe("a text that is fitted to its box", () => {
  it("makes it higher, from where it is anchored, and lines follow", async () => {
    const page = new Page()
    // The box spans y 96 to 192, and the line begins at its lower right corner, 384 and 192.
    const box = shape({ id: 2, text: "One", at: [1, 1, 3, 1] })
    await page.open(writeDeck({ slides: [[box, connector({ id: 4, from: 2, at: [4, 2, 1, 1] })]] }))
    const patch = { autoFit: "growBox", anchor: "bottom" } as const
    await page.apply({ kind: "text.setFrame", target: page.target(0), patch })
    expect(page.element(0).textFrame).toEqual({ ...patch, wraps: true })
    // Anchored at the bottom, the box keeps its lower edge at 192 and changes its height by moving
    // the upper one. With one line of text, this height is the measure for the steps below.
    const { y, height } = page.element(0).bounds!
    expect(y + height).toBeCloseTo(192)
    await typed(page, "One\nTwo\nThree")
    const grown = page.element(0).bounds!
    expect(grown.height).toBeGreaterThan(height + 40)
    expect(grown.y + grown.height).toBeCloseTo(192)
    // The lower edge has not moved, so the line still begins at 192.
    expect(page.element(1).bounds!.y).toBeCloseTo(192)
    await typed(page, "One")
    expect(page.element(0).bounds!.height).toBeCloseTo(height)
    // A narrow box breaks its text into more lines.
    await typed(page, "One or two")
    // Only the width is changed here, yet the height must follow, since the text is broken anew.
    const transform = { ...page.element(0).bounds!, width: 60 }
    await page.apply({
      kind: "shape.transform",
      transforms: [{ target: page.target(0), transform }]
    })
    expect(page.element(0).bounds!.height).toBeGreaterThan(height + 40)
  })

  it.each([
    { vert: "eaVert", side: "right" },
    { vert: "vert270", side: "left" }
  ])("makes it wider from the side where $vert lines begin", async ({ vert, side }) => {
    const page = new Page()
    const textXml = `<a:bodyPr vert="${vert}"><a:spAutoFit/></a:bodyPr><a:p><a:r><a:t>One</a:t></a:r></a:p>`
    // The box is 48 wide, from x 384 to 432. Three upright lines need more than that, and it may
    // grow only away from the side where the first line stands.
    await page.open(writeDeck({ slides: [[shape({ textXml, at: [4, 1, 0.5, 3] })]] }))
    await typed(page, "One\nTwo\nThree")
    const { x, width } = page.element(0).bounds!
    expect(width).toBeGreaterThan(60)
    // For eaVert the right edge stays at 432, and for vert270 the left edge stays at 384.
    expect(side === "left" ? x : x + width).toBeCloseTo(side === "left" ? 384 : 432)
  })

  it("shrinks, and has its whole size again when there is room", async () => {
    const page = new Page()
    await page.open(writeDeck({ slides: [[shape({ text: "One", at: [1, 1, 3, 1] })]] }))
    // The match runs up to the closing bracket, so "normAutofit/" means an element without
    // attributes, that is, text in its full size.
    const scale = async () => /normAutofit[^>]*/.exec(await slideXml(page))?.[0]
    const patch = { autoFit: "shrinkText" } as const
    await page.apply({ kind: "text.setFrame", target: page.target(0), patch })
    expect(await scale()).toBe("normAutofit/")
    await typed(page, "One\nTwo\nThree\nFour\nFive")
    // The scale is in thousandths of a percent. Five digits therefore mean less than 100 percent,
    // and 20000 takes 20 percent off the line spacing.
    expect(await scale()).toMatch(/fontScale="\d{5}" lnSpcReduction="20000"/)
    await typed(page, "One")
    expect(await scale()).toBe("normAutofit/")
  })
})

/**
 * Reads the first slide as it would be in the file, which shows attributes that the elements of
 * the page do not tell. Each call saves the page.
 */
const slideXml = async (page: Page): Promise<string> =>
  new TextDecoder().decode(unzipSync(await page.save())["ppt/slides/slide1.xml"])

describe("a line that is glued to a shape", () => {
  // Inches become 96 units of a slide. The line runs from the middle of one box to that of the other.
  const boxes = [shape({ id: 2, at: [0, 0, 2, 2] }), shape({ id: 3, at: [4, 2, 2, 2] })]
  // The first box gets twice its height and goes down, which takes its middle from 96, 96 to 96,
  // 576. The middle of the other box stays at 480, 288.
  const moved = { x: 0, y: 384, width: 192, height: 384 }

  // Both lines must run from 96, 576 to 480, 288, an area of 384 by 288 around 288, 432. The
  // straight one has just these bounds. The turned one is stored before its quarter turn, so width
  // and height change places: 288 by 384 around the same middle begins at 144, 240.
  it.each([
    { what: "a straight one", turn: "", at: [1, 1, 4, 2], bounds: [96, 288, 384, 288] },
    {
      what: "a turned one",
      turn: `rot="5400000" flipV="1"`,
      at: [2, 0, 2, 4],
      bounds: [144, 240, 288, 384]
    }
  ] as const)("follows it: $what", async ({ turn, at, bounds: [x, y, width, height] }) => {
    const page = new Page()
    await page.open(writeDeck({ slides: [[...boxes, gluedLine(turn, at)]] }))
    const rotation = page.element(2).rotation
    const transforms = [{ target: page.target(0), transform: moved }]
    expect(await page.apply({ kind: "shape.transform", transforms })).toBe("changed 1")
    expect(page.element(2)).toMatchObject({ bounds: { x, y, width, height }, rotation })
  })

  it("lets go when somebody drags it away, and lies in its group as before", async () => {
    const page = new Page()
    const at = [1, 1, 4, 2] as const
    // The group is shown at twice the size of its own space. On the slide the first box therefore
    // measures 384, and the second one begins at 768, 384.
    const inGroup = group([...boxes, gluedLine("", at)], {
      at: [0, 0, 12, 8],
      childSpace: [0, 0, 6, 4]
    })
    await page.open(writeDeck({ slides: [[inGroup]] }))
    const before = page.element(2).bounds
    const move = (place: number, transform: SlideBounds) =>
      page.apply({
        kind: "shape.transform",
        transforms: [{ target: page.target(place), transform }]
      })
    // Place 0 is the group, 1 and 2 are the boxes, and 3 is the line.
    await move(1, { x: 96, y: 0, width: 384, height: 384 })
    expect(page.element(1).bounds).toMatchObject({ x: 96, width: 384 })
    expect(page.element(2).bounds).toEqual(before)
    expect(page.element(3).bounds).toMatchObject({ x: 288, y: 192, width: 672 })
    // The group closes around what it holds: from 96, where the moved box begins, to 1152, where
    // the other one ends.
    expect(page.element(0).bounds).toMatchObject({ x: 96, width: 1056 })
    // Dragging the line itself takes it off both boxes, so the next move of the first box must
    // leave it where it is.
    await move(3, { x: 960, y: 0, width: 96, height: 0 })
    await move(1, { x: 0, y: 0, width: 384, height: 384 })
    expect(page.element(3).bounds).toMatchObject({ x: 960, y: 0, width: 96, height: 0 })
  })
})

it("moves a shape in a group of a group, and nothing else changes", async () => {
  const page = new Page()
  // This box grows with its text. A mere move must not fit it again, or its height would change.
  const textXml = `<a:bodyPr><a:spAutoFit/></a:bodyPr><a:p><a:r><a:t>One</a:t></a:r></a:p>`
  // Both groups show their space otherwise than it is, the inner one in thirds.
  const inner = group(
    [shape({ id: 2, textXml, at: [0, 0, 1, 1] }), shape({ id: 3, at: [1, 0, 1, 1] })],
    {
      at: [1, 1, 2, 1 / 3],
      childSpace: [0, 0, 2, 1]
    }
  )
  // The outer group doubles its space, and the inner one shows its height at a third. A move by 20
  // and 10 on the slide is thus one by 10 and 15 in the space of the shape.
  const outer = group([inner, shape({ id: 4, at: [0, 0, 1, 1] })], {
    at: [2, 2, 6, 4],
    childSpace: [0, 0, 3, 2]
  })
  await page.open(writeDeck({ slides: [[outer]] }))
  // Groups are left out, as their own bounds may change when a shape in them moves.
  const boundsOf = () => {
    const { elements } = page.slides.get(page.slideIds[0]!)!
    return elements.flatMap(({ kind, bounds }) => (kind === "shape" && bounds ? [bounds] : []))
  }
  const before = boundsOf()
  const transform = { ...before[0]!, x: before[0]!.x + 20, y: before[0]!.y + 10 }
  const { elements } = page.slides.get(page.slideIds[0]!)!
  const place = elements.findIndex(({ kind }) => kind === "shape")
  await page.apply({
    kind: "shape.transform",
    transforms: [{ target: page.target(place), transform }]
  })
  const expected = [transform, ...before.slice(1)]
  boundsOf().forEach((bounds, at) => {
    for (const side of ["x", "y", "width", "height"] as const) {
      // A precision of 1 allows a difference below 0.05, which the way through thirds and whole
      // file units may cause.
      expect(bounds[side]).toBeCloseTo(expected[at]![side], 1)
    }
  })
})

it("shows a text that nobody has committed, alone and without changing the deck", async () => {
  const page = await opened()
  const { target } = page.element(0).textParagraphs[0]!
  const answer = await page.ask({
    id: 7,
    kind: "previewText",
    revision: 3,
    intent: {
      kind: "text.replaceRuns",
      target: { ...target, slideId: page.slideIds[0]!, slideNumber: 1 },
      paragraphCount: 1,
      runs: [{ fromRunIndex: 0, text: "Fishes" }]
    }
  })
  // Narrows the answer to a preview. After a failure this is false, and the checks below fail.
  const preview = answer.status === "success" && answer.value.kind === "previewText" && answer.value
  expect(preview).toMatchObject({ revision: 3, elementId: target.elementId })
  expect(preview && preview.svg).toContain("Fishes")
  // The slide has a picture as well, so a drawing without an image shows that the text was drawn
  // alone.
  expect(preview && preview.svg).not.toContain("<image")
  expect(unzipSync(await page.save())).toEqual(unzipSync(deck))
})

it("writes notes, and a master for them where there is none", async () => {
  const page = await opened()
  const slideId = page.slideIds[0]!
  const notes = () => page.slides.get(slideId)!.notes
  const write = (text: string) => page.apply({ kind: "slide.notes", slideId, text })
  // The slide has no notes yet, so empty ones change nothing and bring no master along.
  expect(await write("")).toBe("")
  expect(await write("One\r\n & two")).toBe("changed 1")
  expect(notes()).toBe("One\n & two")
  // Line ends were made plain when the notes were written, so the same text with "\n" counts as no
  // change.
  expect(await write("One\n & two")).toBe("")
  await write("One\n & three")
  const saved = await page.save()
  const again = new Page()
  await again.open(saved)
  expect(again.slides).toEqual(page.slides)
  expect(Object.keys(unzipSync(saved))).toContain("ppt/notesMasters/notesMaster1.xml")
  // Two writes made steps, and the empty and the repeated one did not. Going back over both also
  // takes away the page of notes and its master.
  for (let step = 0; step < 2; step += 1) await page.apply({ kind: "history.undo" })
  expect(notes()).toBe("")
  expect(unzipSync(await page.save())).toEqual(unzipSync(deck))
})

it("opens and saves a deck in which a page of notes is damaged, and lets its slide go", async () => {
  const writer = await opened()
  await writer.apply({ kind: "slide.notes", slideId: writer.slideIds[0]!, text: "Fish" })
  const parts = unzipSync(await writer.save())
  const page = new Page()
  // The part is cut off within its first tag, so it cannot be read as XML. All other parts stay as
  // they were saved.
  await page.open(zipSync({ ...parts, "ppt/notesSlides/notesSlide1.xml": strToU8("<p:notes") }))
  const slideId = page.slideIds[0]!
  expect(page.slides.get(slideId)!.notes).toBe("")
  // The copy has to cope with the damaged notes too. Afterwards the original goes, and the copy
  // and the second slide are left.
  await page.apply({ kind: "slide.duplicate", slideId })
  await page.apply({ kind: "slide.delete", slideId })
  await page.open(await page.save())
  expect(page.slideIds).toHaveLength(2)
  expect(page.slideIds).not.toContain(slideId)
})

it("gives a text the look of a title, and leaves it where it is", async () => {
  const page = new Page()
  const layouts = [{ shapes: [placeholder(`type="title"`)] }]
  await page.open(writeDeck({ layouts, slides: [[textBox("One"), textBox("Two")]] }))
  const { bounds } = page.element(0)
  // The order decides which text becomes the real title: the first one takes the only place that
  // the layout has.
  for (const place of [0, 1]) {
    await page.apply({ kind: "text.role", target: page.target(place), role: "title" })
  }
  // A title could take its place from the layout, but the text has to stay where its author put
  // it.
  expect(page.element(0).bounds).toEqual(bounds)
  // The layout has one title, and the second text nothing but the look.
  expect((await slideXml(page)).match(/<p:ph [^>]*>/g)).toEqual([
    `<p:ph type="title"/>`,
    `<p:ph type="title" idx="4294967295"/>`
  ])
  await page.apply({ kind: "text.role", target: page.target(0), role: "none" })
  expect(page.element(0).bounds).toEqual(bounds)
})

it("copies, moves and deletes slides", async () => {
  const page = new Page()
  await page.open(writeDeck({ slides: [[textBox("One")], [textBox("Two")], [textBox("Three")]] }))
  const [one, two, three] = page.slideIds as [string, string, string]
  // The two slides move as a block in the order given: "Two" is left over, and they follow it from
  // place 2.
  await page.apply({ kind: "slide.moveMany", slideIds: [one, three], toSlideNumber: 2 })
  expect(page.slideIds).toEqual([two, one, three])
  // With three slides the deck has no room for a copy. The same request succeeds below, once two
  // of them are gone.
  expect(await page.apply({ kind: "slide.duplicate", slideId: one })).toBe("editor-failed")
  await page.apply({ kind: "slide.deleteMany", slideIds: [two, three] })
  // The last slide of a deck cannot be deleted.
  expect(await page.apply({ kind: "slide.delete", slideId: one })).toBe("editor-failed")
  await page.apply({ kind: "slide.duplicate", slideId: one })
  const copy = page.slides.get(page.slideIds[1]!)!
  expect([page.slideIds[0], copy.elements[0]!.textParagraphs[0]!.text]).toEqual([one, "One"])
  // A copy needs a number of its own within the presentation, by which lists such as sections name
  // it.
  expect(copy.pptxSlideId).not.toBe(page.slides.get(one)!.pptxSlideId)
})

/**
 * Writes a section for each list of slide numbers. The deck and the expectation both come from
 * here, so they can be compared as plain text.
 */
const sections = (...lists: readonly (readonly number[])[]) => {
  const written = lists.map((ids) => ids.map((id) => `<p14:sldId id="${id}"/>`).join(""))
  return `<p14:sectionLst xmlns:p14="p14">${written.map((slides) => `<p14:section><p14:sldIdLst>${slides}</p14:sldIdLst></p14:section>`).join("")}</p14:sectionLst>`
}

it("leaves slides in their sections when another one moves", async () => {
  // The deck has four slides, more than a page takes unless it is told so.
  const page = new Page({ maxSlideCount: 4 })
  await page.open(
    writeDeck({
      slides: [[], [], [], []],
      presentation: `<p:extLst><p:ext uri="x">${sections([256, 257], [258, 259])}</p:ext></p:extLst>`
    })
  )
  await page.apply({ kind: "slide.move", slideId: page.slideIds[0]!, toSlideNumber: 4 })
  const saved = unzipSync(await page.save())["ppt/presentation.xml"]
  // Slide 256 leaves the first section and ends the second, where its new neighbours are. The
  // other three keep their sections and their order.
  expect(new TextDecoder().decode(saved)).toContain(sections([257], [258, 259, 256]))
})

it("does to a deck only what was asked about it", async () => {
  const page = await opened()
  // Neither request is awaited here, so the new deck is asked for while the deletion still waits
  // for its answer.
  const late = page.apply({ kind: "shape.delete", targets: [page.target(1)] })
  const tooLong = page.ask({
    id: 8,
    kind: "open",
    pptx: writeDeck({ slides: [[], [], [], []] })
  })
  // The deletion was meant for the deck that was open before, and must not reach any other.
  expect(await late).toBe("editor-not-open")
  expect(await tooLong).toMatchObject({ code: "too-many-slides" })
  // The refused deck was not opened and the earlier one is closed, so there is nothing to save
  // until a deck is opened again.
  await expect(page.save()).rejects.toThrow("not saved")
  await page.open(deck)
  expect(readPptx(await page.save()).slides).toHaveLength(2)
})
