/*
 * Checks how colour elements are read, before any theme comes in. Small pieces of XML go through
 * `parseColorElement` inside a parent element, since it looks for the colour among the children.
 */
import { expect, it } from "vitest"
import { elementOf } from "../fixtures/elementOf.ts"
import { parseColorElement } from "./parseColor.ts"

// Half of linear green becomes BC, as 0.5 of the light is about 0.735 of the channel. A hue of
// -7200000 is -120 degrees, so 240, which is blue. Values beyond the range are clamped, and
// unknown names give undefined.
it.each([
  { xml: `<a:srgbClr val="4472c4"/>`, color: { kind: "srgb", hex: "4472c4" } },
  { xml: `<a:schemeClr val="phClr"/>`, color: { kind: "scheme", scheme: "phClr" } },
  {
    xml: `<a:sysClr val="window" lastClr="FFFFFF"/>`,
    color: { kind: "system", lastColor: "FFFFFF" }
  },
  { xml: `<a:sysClr val="window"/>`, color: { kind: "system" } },
  { xml: `<a:prstClr val="ltGrey"/>`, color: { kind: "srgb", hex: "D3D3D3" } },
  { xml: `<a:scrgbClr r="100000" g="50000"/>`, color: { kind: "srgb", hex: "FFBC00" } },
  { xml: `<a:scrgbClr r="120%"/>`, color: { kind: "srgb", hex: "FF0000" } },
  {
    xml: `<a:hslClr hue="21600000" sat="100000" lum="50000"/>`,
    color: { kind: "srgb", hex: "FF0000" }
  },
  {
    xml: `<a:hslClr hue="-7200000" sat="100000" lum="50000"/>`,
    color: { kind: "srgb", hex: "0000FF" }
  },
  { xml: `<a:hslClr hue="1" lum="200000"/>`, color: { kind: "srgb", hex: "FFFFFF" } },
  { xml: `<a:prstClr val="nobody"/>`, color: undefined },
  { xml: `<a:off x="1"/>`, color: undefined }
])("reads $xml", ({ xml, color }) => {
  expect(parseColorElement(elementOf(`<a:solidFill>${xml}</a:solidFill>`))).toEqual(color)
})

// satMod is no known kind and the tint has no value, so both drop out. The second alpha moves up
// to the first, ahead of lumMod.
it("keeps the transforms it knows, kind by kind", () => {
  const xml = `<f><c:schemeClr val="tx1"><a:alpha val="50%"/><a:satMod val="1"/><a:lumMod val="75000"/><a:alpha val="9"/><a:tint/></c:schemeClr></f>`
  expect(parseColorElement(elementOf(xml))).toEqual({
    kind: "scheme",
    scheme: "tx1",
    transforms: [
      { kind: "alpha", value: 50000 },
      { kind: "alpha", value: 9 },
      { kind: "lumMod", value: 75000 }
    ]
  })
})
