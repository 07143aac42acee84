/*
 * Checks the text readers on small XML snippets, from whole text bodies down to single bullets,
 * spacings and runs. Body tests go through bodyOf, which wraps a snippet in a text body and reads
 * it for a default owner that a test can partly override. Much of what they check is the address
 * of a run or paragraph, including the cases where there must be none. The later tests call the
 * style parsers directly on one element.
 */
import { describe, expect, it } from "vitest"
import { elementOf, orderedOf } from "../../../office-files/fixtures/elementOf.ts"
import { parseTextBody, type TextOwnerNode } from "./parseTextBody.ts"
import { parseBullet, parseRunProperties, parseSpacing, parseTextStyle } from "./parseTextStyle.ts"

/**
 * A shape with id 7, hence the addresses below that begin with "text:shape:7". The slot 3 shows up
 * in an address when a test takes the id away.
 */
const owner: TextOwnerNode = { partPath: "a", nextId: () => "1", nodeId: "7", orderingSlot: 3 }
/**
 * The same string is parsed twice because parseTextBody wants both forms: the element and its
 * ordered counterpart. `other` is spread last, so even an explicit `nodeId: undefined` replaces
 * the default id.
 */
const bodyOf = (xml: string, other: Partial<TextOwnerNode> = {}) => {
  const text = `<p:txBody>${xml}</p:txBody>`
  return parseTextBody(elementOf(text), orderedOf(text), { ...owner, ...other })
}
const run = (text: string) => `<a:r><a:t>${text}</a:t></a:r>`

const bullet = (char: string) => `<a:pPr><a:buChar char="${char}"/></a:pPr>`

// A break and a field count as runs, so the field after "one" and the break has index 2 in both
// its id and its slot. A field without text or type still yields a run, with empty strings. The
// size 1800 is read as 18 points.
it("reads runs, breaks and fields in their order, each with its address", () => {
  const { paragraphs } = bodyOf(
    `<a:p>${run("one")}<a:br/><a:fld id="{1}" type="slidenum"><a:rPr lang="en"/><a:t> 2</a:t></a:fld><a:fld id="{2}"/><a:endParaRPr sz="1800"/></a:p><a:p/>`
  )
  expect(paragraphs[0]!.runs.map(({ text, fieldType }) => [text, fieldType])).toEqual([
    ["one", undefined],
    ["\n", undefined],
    [" 2", "slidenum"],
    ["", ""]
  ])
  expect(paragraphs[0]!.runs[2]!.handle).toEqual({
    partPath: "a",
    nodeId: "text:shape:7:p:0:r:2",
    orderingSlot: 2
  })
  expect(paragraphs[0]!.endParagraphFontSize).toBe(18)
  expect(paragraphs[1]).toEqual({
    runs: [],
    handle: { partPath: "a", nodeId: "text:shape:7:p:1", orderingSlot: 1 }
  })
})

// A shape without an id falls back to its slot. A cell has no such fallback, so its paragraph gets
// no node id.
it.each([
  { of: "a cell", place: { tableCell: { rowIndex: 1, cellIndex: 2 } }, id: "text:table:7:1:2:p:0" },
  { of: "a shape without an id", place: { nodeId: undefined }, id: "text:slot:3:p:0" },
  {
    of: "a cell of a table without an id",
    place: { nodeId: undefined, tableCell: { rowIndex: 0, cellIndex: 0 } },
    id: undefined
  }
])("addresses the text of $of", ({ place, id }) => {
  expect(bodyOf("<a:p/>", place).paragraphs[0]!.handle?.nodeId).toBe(id)
})

/**
 * Expected runs carry no handle. toEqual treats a missing key and an undefined one alike, so a run
 * with a real handle would fail the comparison.
 */
const textRun = (text: string) => ({ kind: "textRun", text })

// Paragraph properties that follow runs begin a new paragraph, which makes two out of the first
// element. In the second element the empty properties come before any run, so they neither split
// it nor clear the "*" bullet.
it("splits a list that one element holds, and lets nobody edit what has no place of its own", () => {
  const { paragraphs } = bodyOf(
    `<a:p>${bullet("-")}${run("a")}${run("b")}${bullet("+")}${run("c")}</a:p><a:p>${bullet("*")}<a:pPr/>${run("d")}</a:p>`
  )
  expect(paragraphs).toEqual([
    { properties: { bullet: { type: "char", char: "-" } }, runs: [textRun("a"), textRun("b")] },
    { properties: { bullet: { type: "char", char: "+" } }, runs: [textRun("c")] },
    { properties: { bullet: { type: "char", char: "*" } }, runs: [textRun("d")] }
  ])
})

it.each([
  {
    what: "the plain text beside an equation",
    content: `<mc:Choice xmlns:a14="x" Requires="a14"><a14:m/></mc:Choice><mc:Fallback>${run("2")}<a:br/></mc:Fallback>`,
    texts: ["2", "\n"]
  },
  {
    what: "the newest form that we understand",
    content: `<mc:Choice Requires="a">${run("2")}</mc:Choice><mc:Fallback>${run("3")}</mc:Fallback>`,
    texts: ["2"]
  },
  {
    what: "an alternative inside another",
    content: `<mc:Fallback>${run("2")}<mc:AlternateContent><mc:Fallback>${run("3")}</mc:Fallback></mc:AlternateContent>${run("4")}</mc:Fallback>`,
    texts: ["2", "3", "4"]
  }
])("reads $what in its place, out of an editor's reach", ({ content, texts }) => {
  // The runs "1" and "5" stand directly in the paragraph, around the alternative, to show that
  // order is kept.
  const { paragraphs } = bodyOf(
    `<a:p>${run("1")}<mc:AlternateContent>${content}</mc:AlternateContent>${run("5")}</a:p>`
  )
  // Runs from the alternative have no address and are skipped in the count: "5" is run 1, however
  // many texts stand before it.
  expect(paragraphs[0]!.runs.map(({ text, handle }) => [text, handle?.nodeId])).toEqual([
    ["1", "text:shape:7:p:0:r:0"],
    ...texts.map((text) => [text, undefined]),
    ["5", "text:shape:7:p:0:r:1"]
  ])
})

// Units are converted on the way: a rotation of 5400000 is 90 degrees at 60000 per degree, "92.5%"
// becomes 0.925 and 10000 becomes 0.1. The left margin of 0 must survive as a set value.
it("reads how a text stands in its shape", () => {
  const { properties } = bodyOf(
    `<a:bodyPr anchor="ctr" lIns="0" rot="5400000" vert="eaVert" numCol="2" spcFirstLastPara="1"><a:normAutofit fontScale="92.5%" lnSpcReduction="10000"/></a:bodyPr>`
  )
  expect(properties).toEqual({
    anchor: "middle",
    marginLeft: 0,
    rotation: 90,
    vert: "eaVert",
    numCol: 2,
    spaceFirstLastParagraph: true,
    autoFit: "normAutofit",
    fontScale: 0.925,
    lnSpcReduction: 0.1
  })
})

it("gives a list style nine levels, or none at all", () => {
  const style = parseTextStyle(elementOf(`<l><a:lvl3pPr algn="r" rtl="1"/></l>`))
  expect(style?.levels).toHaveLength(9)
  // lvl3pPr lands at index 2, and the other eight places stay undefined.
  expect(style?.levels[2]).toEqual({ align: "right", rightToLeft: true })
  expect(style?.levels.filter((level) => level)).toHaveLength(1)
  // Needs its own check, since toEqual would accept a key that holds undefined.
  expect(style).not.toHaveProperty("defaultParagraph")
  expect(parseTextStyle(elementOf("<l><a:extLst/></l>"))).toBeUndefined()
})

describe("paragraphs", () => {
  it.each([
    { xml: `<a:buNone/><a:buChar char="x"/>`, bullet: { type: "none" } },
    { xml: `<a:buChar/>`, bullet: { type: "char", char: "•" } },
    { xml: `<a:buChar char="&amp;#8226;"/>`, bullet: { type: "char", char: "•" } },
    {
      xml: `<a:buAutoNum type="?"/>`,
      bullet: { type: "autoNum", scheme: "arabicPeriod", startAt: 1 }
    },
    {
      xml: `<a:buAutoNum type="alphaLcParenR" startAt="3"/>`,
      bullet: { type: "autoNum", scheme: "alphaLcParenR", startAt: 3 }
    },
    { xml: `<a:buBlip/>`, bullet: undefined }
  ])("have the bullet $xml", ({ xml, bullet }) => {
    expect(parseBullet(elementOf(`<a:pPr>${xml}</a:pPr>`))).toEqual(bullet)
  })

  it("are spaced by points before percent", () => {
    // Percent is written first on purpose, to prove that document order does not decide.
    const both = `<a:lnSpc><a:spcPct val="90%"/><a:spcPts val="1400"/></a:lnSpc>`
    expect(parseSpacing(elementOf(both))).toEqual({ type: "pts", value: 1400 })
    expect(parseSpacing(elementOf(`<a:lnSpc><a:spcPct val="90%"/></a:lnSpc>`))).toEqual({
      type: "pct",
      value: 90000
    })
  })
})

it("reads what a run says, and only that", () => {
  expect(parseRunProperties(elementOf(`<a:rPr lang="ko-KR" cap="none"/>`))).toEqual({
    noCaps: true,
    language: "ko-KR"
  })
  // The stop at 40% lies nearer the middle than the one at 0, so accent1 is the expected colour.
  // The typeface "+mn-lt" stays as written, without a lookup in the theme.
  const xml = `<a:rPr b="0" u="dbl" strike="noStrike" baseline="-25000" sz="1250"><a:gradFill><a:gsLst><a:gs pos="0"><a:schemeClr val="dk1"/></a:gs><a:gs pos="40%"><a:schemeClr val="accent1"/></a:gs></a:gsLst></a:gradFill><a:latin typeface="+mn-lt"/></a:rPr>`
  expect(parseRunProperties(elementOf(xml))).toEqual({
    bold: false,
    underline: true,
    underlineStyle: "dbl",
    strikethrough: false,
    baseline: -25,
    fontSize: 12.5,
    typeface: "+mn-lt",
    color: { kind: "scheme", scheme: "accent1" }
  })
})
