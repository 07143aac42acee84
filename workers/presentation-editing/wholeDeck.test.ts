/*
 * Plays a row of edits on a small deck with a chart, a table, a diagram and a link between slides,
 * then saves it. The saved file must bring no fault that the first deck lacked, and opened again
 * it must show the same slides in the same order. Targets are gathered before the first edit, so
 * the intents rely on slide and element ids that outlast the edits before them.
 */
import { strFromU8, unzipSync } from "fflate"
import { expect, it } from "vitest"
import { chart, placeholder, shape, table } from "#engines/presentation/fixtures/deckElements.ts"
import { writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { findNewDeckFaults } from "#scripts/findDeckFaults.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import { startRouter } from "../diagram-router/startRouter.ts"
import { edge, node } from "./fixtures/aDiagram.ts"
import { Page } from "./fixtures/Page.ts"

const LINK = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
/**
 * The place in the list gives the id: rId1 is the layout and rId2 the second slide, which the link
 * below refers to.
 */
const links = ["slideLayout|../slideLayouts/slideLayout1.xml", "slide|slide2.xml"].map(
  (link, place) => {
    const [type, target] = link.split("|")
    return `<Relationship Id="rId${place + 1}" Type="${LINK}/${type}" Target="${target}"/>`
  }
)
/**
 * A link to the slide that gets deleted later, so its removal can be checked in the saved file.
 */
const toTheSecond = `<a:bodyPr/><a:p><a:r><a:rPr><a:hlinkClick r:id="rId2" action="ppaction://hlinksldjump"/></a:rPr><a:t>Back</a:t></a:r></a:p>`

const deck = writeDeck({
  layouts: [{ shapes: [placeholder(`type="title"`, "Title")] }],
  slides: [
    [
      shape({ placeholder: `type="title"`, text: "Plan" }),
      table([["Who", "What"]]),
      chart({ type: "barChart", categories: ["a"], series: { Sales: [1] } })
    ],
    [
      node("start", [1, 1, 2, 1]),
      node("end", [7, 1, 2, 1]),
      edge(1, "start", "end", [3, 1.5, 4, 0])
    ],
    [shape({ textXml: toTheSecond })]
  ],
  parts: {
    "ppt/slides/_rels/slide3.xml.rels": `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${links.join("")}</Relationships>`
  }
})

it("edits a deck all over, and what is saved is what was shown, without a new fault", async () => {
  const page = new Page({ startDiagramRouter: startRouter, maxSlideCount: 5 })
  await page.open(deck)
  const [first, second, third] = page.slideIds as [string, string, string]
  // The slide number is the position at the time of this call, before anything is duplicated or
  // deleted.
  const targetOn = (slideId: string, place: number) => ({
    slideId,
    slideNumber: page.slideIds.indexOf(slideId) + 1,
    elementId: page.slides.get(slideId)!.elements[place]!.elementId
  })
  // These eight bytes are just the signature that PNG files begin with.
  const picture = { bytes: Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10), name: "Logo" }
  const bounds = { x: 300, y: 300, width: 100, height: 100 }
  const { paragraphId } = page.element(0).textParagraphs[0]!.target
  // The edge starts at this node, so moving it concerns the connector as well.
  const box = targetOn(second, 0)
  // The order matters: the slide is duplicated after its text, table and picture have changed, so
  // the copy has them too. The two undos at the end take back the slide numbers and the notes, and
  // leave the deletion in place.
  const day: readonly PresentationIntent[] = [
    {
      kind: "text.replaceRuns",
      target: { ...targetOn(first, 0), paragraphId },
      paragraphCount: 1,
      runs: [{ fromRunIndex: 0, text: "A better plan" }]
    },
    { kind: "table.insert", target: targetOn(first, 1), axis: "row", index: 1 },
    { kind: "image.add", slideId: first, picture, bounds },
    { kind: "shape.transform", transforms: [{ target: box, transform: bounds }] },
    { kind: "slide.duplicate", slideId: first },
    { kind: "slide.delete", slideId: second },
    { kind: "slide.notes", slideId: third, text: "Thank everybody" },
    { kind: "deck.slideNumbers", isShown: true, position: "bottomLeft" },
    { kind: "history.undo" },
    { kind: "history.undo" }
  ]
  // Refusals come back as codes instead of exceptions, so each answer is checked, and one intent
  // is finished before the next begins.
  for (const intent of day) expect(await page.apply(intent)).not.toMatch(/failed|stale|full/)

  const saved = await page.save()
  expect(await findNewDeckFaults(deck, saved)).toEqual([])
  const parts = unzipSync(saved)
  // The third slide keeps its part name after the second is deleted, but its link has lost its
  // goal and must be gone.
  expect(strFromU8(parts["ppt/slides/slide3.xml"]!)).not.toContain("hlinkClick")
  expect(Object.keys(parts).filter((path) => /charts\/|media\//.test(path))).toHaveLength(3)
  await page.lookAround()
  const again = new Page({ maxSlideCount: 5 })
  await again.open(saved)
  expect(again.slideIds).toEqual(page.slideIds)
  // Each slide is compared by its id, so a difference shows for the slide it is on.
  for (const slideId of page.slideIds) {
    expect(again.slides.get(slideId)).toEqual(page.slides.get(slideId))
  }
})
