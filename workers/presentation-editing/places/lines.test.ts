/*
 * Checks where lines can be glued to a drawing, and what becomes of a line when it is glued,
 * restyled or deleted, or when its shapes move. Each test opens a deck of one slide, applies
 * intents to the page and reads its elements again. Elements are found by their place in the
 * slide, so a new shape comes last and a deletion shifts those behind it; targets are therefore
 * asked for when they are needed.
 */
import { describe, expect, it } from "vitest"
import { connector, picture, shape } from "#engines/presentation/fixtures/deckElements.ts"
import { type DeckElement, writeDeck } from "#engines/presentation/fixtures/writeDeck.ts"
import { readPptx } from "#engines/presentation/index.ts"
import { Page } from "../fixtures/Page.ts"

// Inches become 96 units of a slide.
const open = async (...shapes: readonly DeckElement[]): Promise<Page> => {
  const page = new Page()
  await page.open(writeDeck({ slides: [shapes] }))
  return page
}

/**
 * Left, top, width and height in inches, which is a box from 96, 96 to 288, 192 on the slide.
 */
const at = [1, 1, 2, 1] as const

// The order matters as much as the points, because a connection names its site by index. Turned by
// a quarter, the top site at 192, 96 goes around the centre 192, 144 to 240, 144 and still comes
// first.
it.each([
  { what: "a box", drawing: shape({ at }), sites: ["192 96", "96 144", "192 192", "288 144"] },
  {
    what: "a turned one",
    drawing: shape({ at, turn: `rot="5400000"` }),
    sites: ["240 144", "192 48", "144 144", "192 240"]
  },
  {
    what: "a flipped triangle",
    drawing: shape({ at, turn: `flipV="1"`, preset: "triangle" }),
    sites: ["192 192", "144 144", "96 96", "192 96", "288 96", "240 144"]
  },
  {
    what: "a picture in a circle",
    drawing: picture(new Uint8Array(), "image/png", { at, preset: "ellipse" }),
    sites: ["192 96", "96 144", "192 192", "288 144"]
  },
  {
    what: "a drawn outline",
    drawing: shape({ at, preset: "<a:custGeom><a:pathLst/></a:custGeom>" }),
    sites: undefined
  }
])("says where lines can be glued to $what", async ({ drawing, sites }) => {
  const { connectionSites } = (await open(drawing)).element(0)
  // Turning goes through sines and cosines, so the points are rounded before they are compared.
  expect(connectionSites?.map(({ x, y }) => `${Math.round(x)} ${Math.round(y)}`)).toEqual(sites)
})

it("draws a line between shapes, and glues its ends elsewhere", async () => {
  const page = await open(shape({ at }), shape({ at: [6, 4, 2, 1] }), connector())
  const slideId = page.slideIds[0]!
  const [one, other] = [page.element(0), page.element(1)]
  const glue = (element: typeof one, siteIndex: number) => ({
    point: element.connectionSites![siteIndex]!,
    connection: { elementId: element.elementId, siteIndex }
  })
  // From the left side of the second box to the bottom of the first. Only the start is handed over
  // as a connection below; the end merely lies on a site.
  const [start, end] = [glue(other, 1), glue(one, 2)]
  await page.apply({
    kind: "connector.add",
    slideId,
    shape: "straightConnector1",
    ends: { start: start.point, end: end.point },
    connections: { start: start.connection },
    arrows: { end: true }
  })
  // Behind the two boxes and the connector with which the deck was opened.
  const line = 3
  expect(page.element(line)).toMatchObject({
    kind: "connector",
    shapeStyle: { arrows: { start: false, end: true } },
    lineEnds: { start: start.point, end: end.point },
    lineConnections: { start: start.connection }
  })
  const patch = { arrows: { start: true, end: false } }
  await page.apply({ kind: "shape.style", target: page.target(line), patch })
  expect(page.element(line).shapeStyle).toMatchObject(patch)
  // The other way round: the start becomes free and the end is glued.
  const setEnds = {
    kind: "connector.setEnds",
    target: page.target(line),
    ends: { start: { x: 9, y: 400 }, end: end.point },
    connections: { end: end.connection }
  } as const
  await page.apply(setEnds)
  const { lineEnds, lineConnections } = page.element(line)
  // Compared in full, so that a start still glued from before would be noticed.
  expect({ lineEnds, lineConnections }).toEqual({
    lineEnds: setEnds.ends,
    lineConnections: { end: end.connection }
  })
  // The line is now element 2, and its target is fresh. What is stale is the connection, which
  // still names the deleted box.
  await page.apply({ kind: "shape.delete", targets: [page.target(0)] })
  expect(await page.apply({ ...setEnds, target: page.target(2) })).toBe("stale-shape-target")
})

it("keeps a line where the head of an arrow begins, which doesn't grow as its box does", async () => {
  // Its first site lies where the head begins.
  const page = await open(
    shape({ id: 2, at: [1, 1, 4, 1], preset: "rightArrow" }),
    connector({ id: 3, from: 2, at: [4.5, 1, 2, 2] })
  )
  // Twice as wide and just as high. The head stays 48 long, so its beginning moves from 432 to
  // 816; by its share of the width it would come to 768.
  const transform = { x: 96, y: 96, width: 768, height: 96 }
  await page.apply({ kind: "shape.transform", transforms: [{ target: page.target(0), transform }] })
  const { connectionSites } = page.element(0)
  expect(page.element(1).lineEnds!.start).toEqual(connectionSites![0])
})

it("is deleted together with what it is glued to", async () => {
  const page = await open(shape({ id: 2 }), shape({ id: 3 }), connector({ from: 2, to: 3 }))
  // The line is named itself and is also glued to a box that goes in the same edit. Just the other
  // box may be left.
  const targets = [page.target(0), page.target(2)]
  expect(await page.apply({ kind: "shape.delete", targets })).toBe("changed 1")
  expect(page.slides.get(page.slideIds[0]!)!.elements).toHaveLength(1)
})

describe("a line with corners", () => {
  const box = shape({ at: [4, 3, 2, 1] })
  const other = shape({ at: [8, 3, 2, 1] })
  const corner = { preset: "bentConnector3", adjustValues: { adj1: 30_000 } }
  // Runs level through the gap, from the right side of the first box to the left side of the
  // second, with its corner at 30 percent instead of halfway.
  const glued = connector({
    id: 4,
    from: 2,
    to: 3,
    at: [6, 3.5, 2, 0],
    preset: `<a:prstGeom prst="bentConnector3"><a:avLst><a:gd name="adj1" fmla="val 30000"/></a:avLst></a:prstGeom>`
  })

  // In the first case the second box only sinks, and three pieces still lead to its left side. In
  // the second it comes to lie from 96 to 288, left of the first box that begins at 384, so the
  // line has to turn back and needs five pieces.
  it.each([
    {
      what: "keeps its corner where that will do",
      to: { x: 768, y: 480 },
      geometry: corner,
      turn: 0
    },
    {
      what: "goes around behind its shape",
      to: { x: 96, y: 480 },
      geometry: { preset: "bentConnector5" },
      turn: 0
    }
  ])("$what", async ({ to, geometry, turn }) => {
    const page = await open(box, other, glued)
    // Only the position changes; the size is kept.
    const transform = { ...page.element(1).bounds!, ...to }
    await page.apply({
      kind: "shape.transform",
      transforms: [{ target: page.target(1), transform }]
    })
    // Read from the saved file, to see that the form of the line was really written.
    const { slides } = readPptx(await page.save())
    expect(slides[0]!.shapes[2]).toMatchObject({ geometry })
    expect(page.element(2).rotation).toBe(turn)
  })
})
