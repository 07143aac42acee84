/*
 * Checks the helpers that an editor asks before it offers an action: where a group's child lies,
 * what may be deleted, which picture can be replaced and how a text is addressed. Each deck is
 * written from small fixtures and read back, so the helpers get the model that the reader really
 * makes.
 */
import { describe, expect, it } from "vitest"
import { connector, group, picture, shape, textBox } from "../fixtures/deckElements.ts"
import { writeDeck, type DeckElement } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { flattenSourceShapeTree } from "../reading/shapes/flattenSourceShapeTree.ts"
import type { SourceGroup } from "../reading/shapes/ShapeNode.ts"
import { editableImageReplacement } from "./editableImageReplacement.ts"
import { isDeletableShape } from "./isDeletableShape.ts"
import { placeGroupChild } from "./placeGroupChild.ts"
import { textBodyView } from "./textBodyView.ts"

const read = (...shapes: DeckElement[]) => readPptx(writeDeck({ slides: [shapes] }))
const inches = 914400

describe("a group's child", () => {
  // The group is 4 by 2 inches on the slide and 2 by 1 in its own space, so its children are drawn
  // at twice their size.
  const options = { at: [1, 1, 4, 2], childSpace: [0, 0, 2, 1] } as const
  const placed = (turn: string, childSpace = true) => {
    const { at } = options
    const child = shape({ at: [0.5, 0.25, 1, 0.5], turn: `rot="60000"` })
    const deck = read(group([child], childSpace ? { ...options, turn } : { at, turn }))
    const [parent] = deck.slides[0]!.shapes as [SourceGroup]
    // For the case without a child space, the function gets a copy of the group that lacks
    // childTransform.
    const { childTransform: _, ...unmapped } = parent
    return placeGroupChild(parent.children[0]!, childSpace ? parent : unmapped, parent.transform)
  }

  it("lies where the group's space puts it, and keeps its turn", () => {
    // From the group's corner at 1: 1 + 0.5 * 2 = 2 across and 1 + 0.25 * 2 = 1.5 down. The size 1
    // by 0.5 doubles to 2 by 1, and the turn isn't scaled.
    expect(placed("")).toEqual({
      offsetX: 2 * inches,
      offsetY: 1.5 * inches,
      width: 2 * inches,
      height: inches,
      rotation: 60000
    })
  })

  it("counts from the group's corner when there is no such space", () => {
    // Nothing is scaled here: 1 + 0.5 = 1.5, and the width stays 1.
    expect(placed("", false)).toMatchObject({ offsetX: 1.5 * inches, width: inches })
  })

  it.each([`rot="1"`, `flipH="1"`])("has no place in a group with %s", (turn) => {
    expect(placed(turn)).toBeUndefined()
  })
})

it("lets nobody delete what others need", () => {
  const { shapes } = read(
    shape({ id: 2 }),
    shape({ id: 3 }),
    connector({ id: 4, from: 2 }),
    group([shape({ id: 6 }), connector({ id: 7, to: 6 })], { id: 5 }),
    "<p:sp/>",
    `<mc:AlternateContent><mc:Choice><p:sp><p:nvSpPr><p:cNvPr id="8"/></p:nvSpPr></p:sp></mc:Choice></mc:AlternateContent>`,
    "<p:contentPart/>"
  ).slides[0]!
  const deletable = flattenSourceShapeTree(shapes).filter((node) => isDeletableShape(node, shapes))
  // Shapes 2 and 6 are missing because connectors 4 and 7 hold on to them. The connectors
  // themselves may go, and so may group 5, which holds both ends of its tie. The drawing without
  // an id, the one in AlternateContent and the contentPart aren't offered either.
  expect(deletable.map(({ nodeId }) => nodeId)).toEqual(["3", "4", "5", "7"])
})

it("counts all that shows a picture before it is replaced", () => {
  const deck = read(
    (part) => {
      // One link serves both the picture and the shape's fill, hence the count of 2 below.
      const link = part.link({
        type: "image",
        path: "ppt/media/a.png",
        contentType: "image/png",
        content: new Uint8Array(1)
      })
      const fill = `<a:blip r:embed="${link}"/>`
      return `<p:pic><p:blipFill>${fill}</p:blipFill></p:pic><p:sp><p:spPr><a:blipFill>${fill}</a:blipFill></p:spPr></p:sp>`
    },
    picture(new Uint8Array(1), "image/x-emf")
  )
  const images = deck.slides[0]!.shapes.filter((node) => node.kind === "image")
  expect(images.map((image) => editableImageReplacement(deck, image))).toEqual([
    {
      editableImageReplacement: {
        contentType: "image/png",
        accept: "image/png,.png",
        mediaPartPath: "ppt/media/a.png",
        sharedReferenceCount: 2
      }
    },
    {}
  ])
})

it("shows a text with its addresses", () => {
  const [node] = read(textBox("Hi", { id: 9 })).slides[0]!.shapes
  const handle = { partPath: "ppt/slides/slide1.xml", orderingSlot: 0 }
  expect(node?.kind === "shape" && textBodyView(node.textBody!)).toEqual({
    paragraphs: [
      {
        handle: { ...handle, nodeId: "text:shape:9:p:0" },
        runs: [{ text: "Hi", handle: { ...handle, nodeId: "text:shape:9:p:0:r:0" } }]
      }
    ]
  })
})
