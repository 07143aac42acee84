/*
 * Checks the paths and the text rectangle of a custom geometry against a box of 800 by 400, or one
 * without width. Both tests share the same guides, so a wrong guide shows up in either.
 */
import { expect, it } from "vitest"
import { elementOf, orderedOf } from "../../../office-files/fixtures/elementOf.ts"
import { parseCustomGeometryPaths, parseCustomGeometryTextRect } from "./parseCustomGeometry.ts"

const point = (x: string | number, y: string | number) => `<a:pt x="${x}" y="${y}"/>`
const move = `<a:moveTo>${point(0, 0)}</a:moveTo>`
const line = `<a:lnTo>${point("edge", 10)}</a:lnTo>`
/**
 * In a width of 800, `adj` is 10 and `edge` is 800 * 1 / 10 = 80.
 */
const guides = `<a:avLst><a:gd name="adj" fmla="val 10"/></a:avLst><a:gdLst><a:gd name="edge" fmla="*/ w 1 adj"/></a:gdLst>`

it("keeps the commands in their order, and knows the guides", () => {
  // Moves and lines alternate, so commands grouped by name would fail. The `lnTo` without a point
  // is dropped, and the second path, which has no size, takes that of the shape.
  const xml = `<a:custGeom>${guides}<a:pathLst><a:path w="20" h="30" fill="none">${move}${line}${move}${line}<a:lnTo/><a:close/></a:path><a:path stroke="0">${move}</a:path></a:pathLst></a:custGeom>`
  expect(parseCustomGeometryPaths(elementOf(xml), orderedOf(xml), 800, 400)).toEqual([
    { commands: "M 0 0 L 80 10 M 0 0 L 80 10 Z", filled: false, width: 20, height: 30 },
    { commands: "M 0 0", stroked: false, width: 800, height: 400 }
  ])
})

// A rectangle equal to the whole box gives undefined, and so does a width of 0, before any guide
// is evaluated.
it.each([
  { rect: "", width: 800, edges: [0, 0, 0, 0] },
  { rect: `<a:rect l="edge" t="t" r="r" b="b"/>`, width: 800, edges: [80, 0, 800, 400] },
  { rect: `<a:rect l="l" t="t" r="r" b="b"/>`, width: 800, edges: undefined },
  { rect: `<a:rect l="edge"/>`, width: 0, edges: undefined }
])("gives the text its room: '$rect' in $width", ({ rect, width, edges }) => {
  const geometry = elementOf(`<a:custGeom>${guides}${rect}</a:custGeom>`)
  expect(parseCustomGeometryTextRect(geometry, width, 400)).toEqual(
    edges && {
      width,
      height: 400,
      left: edges[0],
      top: edges[1],
      right: edges[2],
      bottom: edges[3]
    }
  )
})
