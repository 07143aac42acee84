/*
 * Checks the parsers of themes, backgrounds, masters and slides on small pieces of XML. The focus
 * is on what is easily lost: the order of fills, entries that are empty, and elements that aren't
 * modelled. Most expectations are partial matches, so where an absent field matters it is checked
 * separately.
 */
import { describe, expect, it } from "vitest"
import { elementOf, orderedOf } from "../../../office-files/fixtures/elementOf.ts"
import { parseBackground } from "./parseBackground.ts"
import { parseSlide, parseSlideMaster } from "./parseDrawingParts.ts"
import { parseTheme } from "./parseTheme.ts"

/**
 * The same id for every sidecar will do, since no test here compares ids.
 */
const nextId = () => "1"
const color = (hex: string) => `<a:srgbClr val="${hex}"/>`
const solid = (hex: string) => `<a:solidFill>${color(hex)}</a:solidFill>`

/**
 * Passes no ordered shapes, as none of these slides draws anything.
 */
const slide = (more: string) =>
  parseSlide(elementOf(`<p:sld showMasterSp="0">${more}</p:sld>`), "s", "l", nextId, undefined)

it("keeps the order of a theme's fills, since references count them", () => {
  const gradient = `<a:gradFill><a:gsLst><a:gs pos="0">${color("22")}</a:gs></a:gsLst></a:gradFill>`
  // The gradient stands between two solid fills, so grouping them by element name would show. The
  // extension list must not become a fill, the effect style has no "effectLst", and the list of
  // background fills is missing.
  const xml = `<a:theme name="T"><a:themeElements><a:clrScheme><a:dk1>${color("00")}</a:dk1></a:clrScheme><a:fontScheme><a:majorFont><a:latin typeface="Big"/><a:ea typeface=""/><a:font script="Jpan" typeface="J"/></a:majorFont></a:fontScheme><a:fmtScheme><a:fillStyleLst>${solid("11")}${gradient}${solid("33")}<a:extLst/></a:fillStyleLst><a:lnStyleLst><a:ln w="5"/></a:lnStyleLst><a:effectStyleLst><a:effectStyle><a:effectDag/></a:effectStyle></a:effectStyleLst></a:fmtScheme></a:themeElements></a:theme>`
  // The unmodelled effect style still holds its place as {}, and the missing list becomes an empty
  // one. The East Asian typeface stays "" and doesn't vanish.
  expect(parseTheme(elementOf(xml), "t", nextId, orderedOf(xml))).toMatchObject({
    name: "T",
    colorScheme: { colors: { dk1: { kind: "srgb", hex: "00" } } },
    fontScheme: { majorLatin: "Big", majorEastAsian: "", majorJapanese: "J" },
    formatScheme: {
      fillStyles: [{ kind: "solid" }, { kind: "gradient" }, { kind: "solid" }],
      lineStyles: [{ width: 5 }],
      effectStyles: [{}],
      backgroundFillStyles: []
    }
  })
})

describe("backgrounds", () => {
  // A reference without an index gets 0. One without a colour, like properties without a fill,
  // falls back to the raw element.
  it.each([
    { xml: "", background: undefined },
    {
      xml: `<p:bgPr>${solid("11")}</p:bgPr>`,
      background: { kind: "fill", fill: { kind: "solid" } }
    },
    {
      xml: `<p:bgRef idx="1001"><a:schemeClr val="bg2"/></p:bgRef>`,
      background: { kind: "styleReference", index: 1001, color: { kind: "scheme", scheme: "bg2" } }
    },
    { xml: `<p:bgRef>${color("11")}</p:bgRef>`, background: { kind: "styleReference", index: 0 } },
    { xml: `<p:bgRef idx="3"/>`, background: { kind: "raw", raw: { node: { name: "p:bg" } } } },
    { xml: `<p:bgPr/>`, background: { kind: "raw", raw: { node: { name: "p:bg" } } } }
  ])("$xml", ({ xml, background }) => {
    // The prefix differs from the "p:bg" expected above: the parser names the raw node itself and
    // doesn't take the name from its input.
    const parsed = parseBackground(elementOf(`<x:bg>${xml}</x:bg>`), nextId)
    if (background) expect(parsed).toMatchObject(background)
    else expect(parsed).toBeUndefined()
  })
})

it("reads a master's map and styles, and keeps what it doesn't know", () => {
  // One unknown element stands in "cSld" and one directly in the master, to cover both places that
  // are searched.
  const xml = `<p:sldMaster><p:cSld name="M"><p:controls/></p:cSld><p:clrMap bg1="lt1" tx1="dk1"/><p:txStyles><p:titleStyle><a:lvl1pPr algn="ctr"/></p:titleStyle><p:bodyStyle/></p:txStyles><p:custom/></p:sldMaster>`
  const master = parseSlideMaster(elementOf(xml), "m", "t", ["l"], nextId, undefined)
  expect(master).toMatchObject({
    name: "M",
    themePartPath: "t",
    layoutPartPaths: ["l"],
    colorMap: { bg1: "lt1", tx1: "dk1" },
    txStyles: { titleStyle: { levels: { 0: { align: "center" } } } },
    shapes: []
  })
  // The partial match above would let extra keys pass, so this makes sure that the empty body
  // style left none.
  expect(Object.keys(master.txStyles!)).toEqual(["titleStyle"])
  // Slots are counted within each parent: "p:controls" is the first child of "cSld", and
  // "p:custom" follows three siblings, hence 3.
  expect(master.rawSidecars?.map(({ node, orderingSlot }) => [node.name, orderingSlot])).toEqual([
    ["p:controls", 0],
    ["p:custom", 3]
  ])
})

it("reads what a slide changes of its master", () => {
  // The override holds just the name that changes; merging it with the master's map is not the
  // parser's task.
  expect(slide(`<p:clrMapOvr><a:overrideClrMapping bg1="dk1"/></p:clrMapOvr>`)).toEqual({
    partPath: "s",
    handle: { partPath: "s" },
    layoutPartPath: "l",
    shapes: [],
    showMasterShapes: false,
    colorMapOverride: { bg1: "dk1" }
  })
  expect(slide(`<p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr>`)).not.toHaveProperty(
    "colorMapOverride"
  )
})
