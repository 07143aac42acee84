/*
 * Checks the paint parsers on small pieces of XML: fills, lines, transforms, effect lists and
 * picture effects. Each test wraps its piece in the parent element that the parser expects, parses
 * it and compares the whole record or chosen fields. The cases lean towards gaps and odd values,
 * so they also pin down the defaults and what gets dropped.
 */
import { describe, expect, it } from "vitest"
import { elementOf } from "../../../office-files/fixtures/elementOf.ts"
import { parseBlipEffects } from "./parseBlipEffects.ts"
import { parseEffectList } from "./parseEffectList.ts"
import { parseFill } from "./parseFill.ts"
import { parseLine } from "./parseLine.ts"
import { parseTransform } from "./parseTransform.ts"

const red = `<a:srgbClr val="FF0000"/>`
/**
 * What the parsers make of `red`; the two must change together.
 */
const color = { kind: "srgb", hex: "FF0000" }
/**
 * Positions are in 1000ths of a percent, so 50000 comes out as 0.5.
 */
const stop = (position: number) => `<a:gs pos="${position}">${red}</a:gs>`

describe("fills", () => {
  // The linear gradient gives its stops out of order and one without a colour: the result is
  // sorted and lacks that one. In both radial rows the centre equals the left and top insets as
  // fractions, so a top of -40000 gives -0.4, unclamped. A gradient without stops is kept raw, and
  // an element that is no fill gives undefined.
  it.each([
    { xml: "<a:noFill/>", fill: { kind: "none" } },
    { xml: "<a:grpFill/>", fill: { kind: "group" } },
    { xml: `<a:ln/><a:solidFill>${red}</a:solidFill>`, fill: { kind: "solid", color } },
    {
      xml: `<a:gradFill><a:gsLst>${stop(100000)}<a:gs pos="1"/>${stop(0)}${stop(50000)}</a:gsLst><a:lin ang="5400000"/></a:gradFill>`,
      fill: {
        kind: "gradient",
        gradientType: "linear",
        angle: 5400000,
        stops: [0, 0.5, 1].map((position) => ({ position, color }))
      }
    },
    {
      xml: `<a:gradFill><a:gsLst>${stop(0)}</a:gsLst><a:path path="rect"><a:fillToRect l="100000" b="100000"/></a:path></a:gradFill>`,
      fill: {
        kind: "gradient",
        gradientType: "radial",
        centerX: 1,
        centerY: 0,
        stops: [{ position: 0, color }]
      }
    },
    {
      xml: `<a:gradFill><a:gsLst>${stop(0)}</a:gsLst><a:path><a:fillToRect l="100000" t="-40000" r="100000" b="140000"/></a:path></a:gradFill>`,
      fill: {
        kind: "gradient",
        gradientType: "radial",
        centerX: 1,
        centerY: -0.4,
        stops: [{ position: 0, color }]
      }
    },
    {
      xml: `<a:pattFill><a:fgClr>${red}</a:fgClr><a:bgClr>${red}</a:bgClr></a:pattFill>`,
      fill: { kind: "pattern", preset: "ltDnDiag", foregroundColor: color, backgroundColor: color }
    },
    {
      xml: `<a:blipFill><a:blip x:embed="rId2"/><a:srcRect l="-5000"/><a:tile/></a:blipFill>`,
      fill: {
        kind: "image",
        blipRelationshipId: "rId2",
        crop: { left: -5000 },
        tile: { tx: 0, ty: 0, sx: 1, sy: 1, flip: "none", align: "tl" }
      }
    },
    {
      xml: `<a:gradFill><a:gsLst/></a:gradFill>`,
      fill: {
        kind: "raw",
        raw: { id: "1", node: { name: "a:gradFill", children: [{ name: "a:gsLst" }] } }
      }
    },
    { xml: "<a:xfrm/>", fill: undefined }
  ])("$xml", ({ xml, fill }) => {
    // The fixed id makes the raw row predictable. Comparing also reads the sidecar's lazy `node`,
    // so its conversion is tested too.
    expect(parseFill(elementOf(`<p:spPr>${xml}</p:spPr>`), () => "1")).toEqual(fill)
  })
})

it("reads a line with all that it can say", () => {
  // "300%" and 100000 are two spellings of the same unit and give 300000 and 100000. The unknown
  // width "huge" falls back to "med", as does the missing length, while the unknown type "star"
  // drops the whole tail end.
  const xml = `<a:ln w="12700" cap="rnd" cmpd="dbl"><a:solidFill>${red}</a:solidFill><a:custDash><a:ds d="300%" sp="100000"/></a:custDash><a:miter lim="1"/><a:headEnd type="triangle" w="huge"/><a:tailEnd type="star"/></a:ln>`
  expect(parseLine(elementOf(xml), () => "")).toEqual({
    width: 12700,
    fill: { kind: "solid", color },
    customDash: [{ dash: 300000, space: 100000 }],
    lineCap: "round",
    lineJoin: "miter",
    compound: "dbl",
    headEnd: { type: "triangle", width: "med", length: "med" }
  })
})

// A length may carry a unit: "1pt" becomes 12700. Without an extent there is no transform at all,
// even though the offset, rotation and flip are readable.
it.each([
  { xml: `<a:off x="1" y="2"/><a:ext cx="3" cy="1pt"/>`, place: [1, 2, 3, 12700] },
  { xml: `<a:off x="1" y="2"/>`, place: undefined }
])("reads the place $xml", ({ xml, place }) => {
  const transform = parseTransform(
    elementOf(`<p:spPr><a:xfrm rot="60000" flipH="0" flipV="true">${xml}</a:xfrm></p:spPr>`)
  )
  // An undefined `place` makes the whole expectation undefined. `flipH="0"` must leave no field
  // behind, since the flips are either true or absent.
  expect(transform).toEqual(
    place && {
      offsetX: place[0],
      offsetY: place[1],
      width: place[2],
      height: place[3],
      rotation: 60000,
      flipVertical: true
    }
  )
})

describe("effects", () => {
  it("an empty list is one, and an empty reflection has its defaults", () => {
    expect(parseEffectList(elementOf("<a:effectLst/>"))).toEqual({})
    // Matches only the listed fields, so the other defaults of a reflection aren't checked here.
    expect(parseEffectList(elementOf("<a:effectLst><a:reflection/></a:effectLst>"))).toMatchObject({
      reflection: {
        startAlpha: 100000,
        endPosition: 100000,
        fadeDirection: 5400000,
        alignment: "b"
      }
    })
  })

  it("a shadow needs a colour", () => {
    // The inner shadow has no colour and is dropped, without taking the outer one along. Missing
    // blur and direction become 0, but the missing `sy` stays absent.
    const list = elementOf(
      `<a:effectLst><a:outerShdw dist="5" sx="50000" rotWithShape="false">${red}</a:outerShdw><a:innerShdw dist="5"/></a:effectLst>`
    )
    expect(parseEffectList(list)).toEqual({
      outerShadow: {
        blurRadius: 0,
        distance: 5,
        direction: 0,
        color,
        alignment: "b",
        rotateWithShape: false,
        scaleX: 50000
      }
    })
  })

  // `grayscale` is there even when false, as long as some other effect exists.
  it.each([
    { xml: "<a:grayscl/>", effects: { grayscale: true } },
    {
      xml: `<a:duotone>${red}${red}</a:duotone><a:alphaModFix amt="30000"/>`,
      effects: { grayscale: false, duotone: { color1: color, color2: color }, alphaModFix: 30000 }
    },
    { xml: "<a:extLst/>", effects: undefined }
  ])("of a picture: $xml", ({ xml, effects }) => {
    expect(parseBlipEffects(elementOf(`<a:blip>${xml}</a:blip>`))).toEqual(effects)
  })
})
