/*
 * Checks the chart readers, both through the whole path from XML text to model and by calling
 * single readers on small nodes. The whole-path tests build a chart from fixture data, change its
 * XML by replacing strings and compare parts of the result. Those replacements depend on how the
 * fixture writes its tags, so a change there can leave a test with unchanged XML. The tests of
 * single readers write elements without a prefix and share one colour context that has an empty
 * map and no theme.
 */
import { describe, expect, it } from "vitest"
import { type ColorContext, getChild, parseXml } from "../../../office-files/index.ts"
import { type ChartData, chartXml } from "../../fixtures/deckElements.ts"
import { parseChartAreaStyle } from "./chartAreas.ts"
import { categoryAxisNode, labelsNextToZero } from "./chartAxes.ts"
import { alignedCache, categorySource } from "./chartCaches.ts"
import { categorySeriesSource } from "./chartGroups.ts"
import { pointLabelOffset } from "./chartLayouts.ts"
import {
  type ChartColorContext,
  parseChartStyle,
  seriesOutline,
  styleColor,
  styleOutlineColor
} from "./chartStyles.ts"
import { parseChartSpaceText, parseChartText, textStyleOver } from "./chartTexts.ts"
import { parseChartTitle } from "./chartTitles.ts"
import { parseComputedChartData } from "./parseComputedChartData.ts"

const colors: ColorContext = { colorMap: {} }
/**
 * One series is the default, since its highest index is 0.
 */
const context = (style: number, maxSeriesIndex = 0): ChartColorContext => ({
  ...colors,
  style,
  maxSeriesIndex
})

/** An element by its content, as the readers get it. */
const node = (content: string) => getChild(parseXml(`<x>${content}</x>`), "x")!

/**
 * The null in North stands for a point without a value, so reading has to keep gaps as null and
 * not as zero.
 */
const data = (more: Partial<ChartData> = {}): ChartData => ({
  type: "barChart",
  categories: ["Q1", "Q2"],
  series: { North: [1, null], South: [3, 4] },
  ...more
})
/**
 * `change` gets the finished XML, for things that the fixture's data can't express.
 */
const read = (more?: Partial<ChartData>, change = (xml: string) => xml) =>
  parseComputedChartData(change(chartXml(data(more))), colors)

const opaque = (hex: string) => ({ hex, alpha: 1 })

it("reads a chart", () => {
  expect(read({ title: "Sales" })).toMatchObject({
    chartType: "bar",
    title: "Sales",
    categories: ["Q1", "Q2"],
    series: [
      { name: "North", values: [1, null], color: opaque("#4472C4") },
      { name: "South", values: [3, 4], color: opaque("#ED7D31") }
    ],
    valueAxes: [{ id: "2", position: "l", majorGridlines: {} }],
    legend: { position: "r", overlay: false }
  })
})

// The depth is dropped: the model has no types of its own for these four.
it.each([
  ["bar3DChart", "bar"],
  ["line3DChart", "line"],
  ["area3DChart", "area"],
  ["pie3DChart", "pie"]
])("reads %s as its flat kin", (type, chartType) => {
  expect(read({ type })?.chartType).toBe(chartType)
})

it("gives each slice of a pie a colour, its own before that of the style", () => {
  // Ends with the tag it replaces, so the point is put in just before the categories and nothing
  // is lost.
  const own = `<c:dPt><c:idx val="1"/><c:spPr><a:solidFill><a:srgbClr val="123456"/></a:solidFill></c:spPr></c:dPt><c:cat>`
  const pie = read({ type: "pieChart", series: { A: [1, 2] } }, (xml) =>
    xml.replace("<c:cat>", own)
  )
  // Point 0 has no colour of its own and takes the first of the style, while point 1 keeps 123456.
  expect(pie?.series[0]!.pointColors).toEqual([
    { index: 0, color: { hex: "#4472C4", alpha: 1 } },
    { index: 1, color: { hex: "#123456", alpha: 1 } }
  ])
})

// The values are 4, 2, 3 and 1, with a sum of 10. Unsplit, the last two points move, and a
// position of 1 moves the last alone. By value, those below 3 move, which are 2 and 1 at places 1
// and 3. By percent, only 1 is below 11, as it makes 10 percent while 2 makes 20. A custom split
// names its points itself.
it.each([
  ["", [2, 3]],
  [`<c:splitPos val="1"/>`, [3]],
  [`<c:splitType val="val"/><c:splitPos val="3"/>`, [1, 3]],
  [`<c:splitType val="percent"/><c:splitPos val="11"/>`, [3]],
  [`<c:splitType val="cust"/><c:custSplit><c:secondPiePt val="0"/></c:custSplit>`, [0]]
])("gives a second plot the points that %s names", (split, pointIndexes) => {
  const chart = read({ type: "ofPieChart", series: { A: [4, 2, 3, 1] } }, (xml) =>
    xml.replace("<c:ofPieChart>", `<c:ofPieChart>${split}`)
  )
  expect(chart?.secondPlot).toEqual({ type: "pie", pointIndexes, size: 75 })
})

it("keeps the room of bars without a fill, which hold up others", () => {
  // A string as the pattern replaces only the first match, so this concerns the first series
  // alone.
  const chart = read({}, (xml) => xml.replace("<c:cat>", `<c:spPr><a:noFill/></c:spPr><c:cat>`))
  // Fully see-through, yet the series is still there with its values, so that what is stacked on
  // it stays in place.
  expect(chart?.series[0]!.color.alpha).toBe(0)
})

it("lets a point's own label win over those of its series", () => {
  // The label of point 0 is deleted, while the series as a whole shows values with one decimal.
  const labels = `<c:dLbls><c:dLbl><c:idx val="0"/><c:delete val="1"/></c:dLbl><c:numFmt formatCode="0.0" sourceLinked="0"/><c:showVal val="1"/></c:dLbls><c:cat>`
  const chart = read({ series: { A: [1, 2] } }, (xml) => xml.replace("<c:cat>", labels))
  // A null is a label taken away by its own point. Point 1 has no label element and so gets the
  // settings of the series.
  expect(chart?.series[0]!.dataLabels).toMatchObject([null, { showValue: true, formatCode: "0.0" }])
})

// The two days are 31 apart, and the labels come every three months. With "soon" in place of the
// first number the categories can't all be dates, and no dates are given at all.
it.each([
  ["46027", { days: [46027, 46058], baseUnit: "months", labelStep: { count: 3, unit: "months" } }],
  ["soon", undefined]
])("reads the dates of an axis of time, which %s may be one of", (first, dates) => {
  // These elements go in at the end of the renamed axis.
  const step = `<c:baseTimeUnit val="months"/><c:majorUnit val="3"/><c:majorTimeUnit val="months"/>`
  // Dates need both a dateAx and categories from a numeric cache, so the axis tags are renamed and
  // the string elements within the categories become number elements.
  const chart = read({ categories: [first, "46058"] }, (xml) =>
    xml
      .replaceAll("catAx>", "dateAx>")
      .replace("</c:dateAx>", `${step}</c:dateAx>`)
      .replaceAll(/<c:cat>.*?<\/c:cat>/gs, (cat) => cat.replaceAll("str", "num"))
  )
  expect(chart?.dates).toEqual(dates)
})

// The text of the unit is shown only if there is a label element for it: the last case has the
// unit but no text. A custom unit of 12 is named by its factor.
it.each([
  [`<c:builtInUnit val="thousands"/><c:dispUnitsLbl/>`, 1000, "Thousands"],
  [`<c:custUnit val="12"/><c:dispUnitsLbl/>`, 12, "x 12"],
  [`<c:builtInUnit val="millions"/>`, 1_000_000, undefined]
])("reads what an axis counts in: %s", (units, displayUnit, text) => {
  const chart = read({}, (xml) =>
    xml.replace("</c:valAx>", `<c:dispUnits>${units}</c:dispUnits></c:valAx>`)
  )
  expect([chart?.valueAxes?.[0]?.displayUnit, chart?.valueAxisTitle?.text]).toEqual([
    displayUnit,
    text
  ])
})

/**
 * Copies the bar group under another type. The copy keeps the axis ids and the series of the
 * first, so both groups refer to the same axes and the chart has four series.
 */
const withAnother = (type: string) => (xml: string) => {
  const line = /<c:barChart>.*<\/c:barChart>/s.exec(xml)![0].replaceAll("barChart", type)
  return xml.replace("</c:barChart>", `</c:barChart>${line}`)
}

/**
 * Gives the point at `index` a label with the paragraph content passed in.
 */
const richLabel = (index: number, content: string) =>
  `<c:dLbl><c:idx val="${index}"/><c:tx><c:rich><a:p>${content}</a:p></c:rich></c:tx><c:showVal val="1"/></c:dLbl>`

it("shows what an author typed into a label", () => {
  // The first label has a plain run and the second only a field, whose text is a mere placeholder
  // for the value.
  const own =
    richLabel(0, "<a:r><a:t>Best</a:t></a:r>") + richLabel(1, "<a:fld><a:t>[VALUE]</a:t></a:fld>")
  const chart = read({ series: { A: [1, 2] } }, (xml) =>
    xml.replace("<c:cat>", `<c:dLbls>${own}</c:dLbls><c:cat>`)
  )
  // The field gives no text of its own, so that label is left to show the value.
  expect(chart?.series[0]!.dataLabels?.map((label) => label?.ownText)).toEqual(["Best", undefined])
})

it("makes a combination of columns and lines, and of nothing else", () => {
  // Places 0 and 1 belong to the columns and 2 and 3 to the lines. Id 2 is that of the value axis
  // and id 1 that of the categories, for both groups.
  expect(read({}, withAnother("lineChart"))).toMatchObject({
    chartType: "combo",
    plotGroups: [
      { chartType: "bar", seriesIndexes: [0, 1], valueAxisIds: ["2"], categoryAxisIds: ["1"] },
      { chartType: "line", seriesIndexes: [2, 3], valueAxisIds: ["2"], categoryAxisIds: ["1"] }
    ]
  })
  // Still, none of its series is lost.
  expect(read({}, withAnother("areaChart"))).toMatchObject({
    chartType: "bar",
    series: [
      { chartType: "bar" },
      { chartType: "bar" },
      { chartType: "area" },
      { chartType: "area" }
    ]
  })
})

// Sizes in a file are mere claims, and a list made to fit them could use up the memory. The cases
// are a huge count, a huge index without any count, and 20 series that claim 900 points but write
// two.
it.each([
  [
    "declares a billion points",
    (xml: string) => xml.replaceAll(`ptCount val="2"`, `ptCount val="1000000000"`)
  ],
  [
    "has a point far out",
    (xml: string) =>
      xml.replaceAll(/<c:ptCount[^>]*>/g, "").replaceAll(`idx="1"`, `idx="999999999"`)
  ],
  [
    "has many series of hardly any points",
    (xml: string) =>
      xml
        .replaceAll(`ptCount val="2"`, `ptCount val="900"`)
        .replace(/<c:ser>.*<\/c:ser>/s, (series) => series.repeat(20))
  ]
])("reads the written points of a file that %s", (_, change) => {
  // Whatever the claim, the result is the two points that are written, neither padded to the
  // claimed length nor cut.
  const { categories, series } = read({ series: { A: [1, 2] } }, change)!
  expect([categories, series[0]!.values]).toEqual([
    ["Q1", "Q2"],
    [1, 2]
  ])
})

it("takes no more series than Excel, since each has room for as many values as the longest", () => {
  // In the replacement `$&` stands for the matched tag, so a thousand empty series follow the
  // first one. With the two of the fixture that makes 1002, of which 255 are left.
  const chart = read({}, (xml) => xml.replace("</c:ser>", `$&${"<c:ser/>".repeat(1000)}`))
  expect(chart?.series).toHaveLength(255)
})

it("reads no chart from other texts", () => {
  // No text, a broken tag, a foreign root, a chart space without a chart, and a plot area without
  // any groups. All of them have to give undefined and must not throw.
  const texts = [
    "",
    "<a",
    "<a/>",
    "<c:chartSpace/>",
    "<chartSpace><chart><plotArea/></chart></chartSpace>"
  ]
  expect(texts.map((text) => parseComputedChartData(text, colors))).toEqual(
    texts.map(() => undefined)
  )
})

/**
 * The fallback is 7 throughout, so a result of 7 shows that the choice was turned down.
 */
const alternateStyle = (style: number) =>
  `<AlternateContent><Choice><style val="${style}"/></Choice><Fallback><style val="7"/></Fallback></AlternateContent>`

describe("styles", () => {
  // Numbers in the choice are 100 higher than the style: 148 gives 48. A choice of 100 would give
  // 0, which is no style, so the fallback of 7 is taken. A directly written 49 beside a choice of
  // 103 gives 2, as does an element with no style in it.
  it.each([
    [`<style val="0"/>${alternateStyle(102)}`, 2],
    [alternateStyle(148), 48],
    [alternateStyle(100), 7],
    [`<style val="49"/>${alternateStyle(103)}`, 2],
    ["", 2]
  ])("%s", (content, style) => {
    expect(parseChartStyle(node(content))).toBe(style)
  })

  it("give series their colours, and shades when there are more series than colours", () => {
    // The highest index is 5, so six accents are enough. Index 6 lies beyond it and has to get the
    // same colour as if the highest index were 6.
    const accents = [0, 5, 6].map((index) => styleColor(context(2), index, 5).hex)
    expect(accents).toEqual(["#4472C4", "#70AD47", styleColor(context(2), 6, 6).hex])
    // Style 5 has one accent for all series. The middle one of three gets it unchanged, and the
    // others get shades that differ from it and from each other.
    const single = [0, 1, 2].map((index) => styleColor(context(5), index, 2).hex)
    expect(single[1]).toBe("#A5A5A5")
    expect(new Set(single).size).toBe(3)
  })

  it("give outlines, of which the file may change a part", () => {
    // Style 1 has no outlines, so there is no colour to return, whereas style 10 has white ones.
    expect(styleOutlineColor(context(1), 0)).toBeUndefined()
    expect(seriesOutline(undefined, 0, context(10))).toEqual({
      color: { hex: "#FFFFFF", alpha: 1 },
      width: 9525
    })
    const red = node(`<ln><solidFill><srgbClr val="FF0000"/></solidFill></ln>`)
    // The file writes only a colour, so the width still comes from the style.
    expect(seriesOutline(red, 0, context(10))).toEqual({
      color: { hex: "#FF0000", alpha: 1 },
      width: 9525
    })
  })
})

describe("texts", () => {
  // Wraps the attributes as the default run properties of a chart space's first paragraph.
  const own = (attributes: string) => node(`<txPr><p><pPr><defRPr ${attributes}/></pPr></p></txPr>`)
  // A written size of 10 points makes a title of 12, by the factor 1.2. The default size of 10
  // doesn't scale it, and the title keeps its 18. Writing b="0" is the only way here to a title
  // that isn't bold.
  it.each([
    [`sz="1000"`, { size: 10, title: 12, bold: true }],
    [`b="0"`, { size: 10, title: 18, bold: false }],
    ["", { size: 10, title: 18, bold: true }]
  ])("of a chart that says %s", (attributes, expected) => {
    const chartSpace = own(attributes)
    const base = parseChartSpaceText(chartSpace, 2, colors)!
    const { title } = parseChartText(chartSpace, base, {}, colors)
    expect({ size: base.size, title: title.size, bold: title.bold }).toEqual(expected)
  })

  it("take the theme's fonts by their signs", () => {
    // "Old" shows where the base font has been kept.
    const base = { color: { hex: "#000000", alpha: 1 }, size: 10, bold: false, fontFamily: "Old" }
    const theme = { fontScheme: { minorLatin: "Minor" } }
    const families = ["+mn-lt", "+xx", "", "Arial"].map((typeface) => {
      const run = node(`<rPr><latin typeface="${typeface}"/></rPr>`)
      return textStyleOver(getChild(run, "rPr"), base, { ...colors, theme }).fontFamily
    })
    // A known sign is looked up in the theme and a plain name is taken as it is. An unknown sign
    // and an empty name change nothing.
    expect(families).toEqual(["Minor", "Old", "Old", "Arial"])
  })

  // One series name, cached as for a reference to a cell.
  const named = node(`<tx><strRef><strCache><pt idx="0"><v>Sales</v></pt></strCache></strRef></tx>`)
  // The name of a series is used only if it is the only one. Without a title element the flag has
  // to be written as 0, as its absence gives no title. In the last case the first paragraph has
  // only a field and drops out, and the two runs of the second are joined to "Q1".
  it.each([
    [`<autoTitleDeleted val="0"/>`, [named], "Sales"],
    [`<autoTitleDeleted val="0"/>`, [named, named], null],
    ["", [named], null],
    ["<title><overlay/></title>", [named, named], "Chart Title"],
    ["<title><overlay/></title>", [named], "Sales"],
    [
      "<title><tx><rich><p><fld><t>x</t></fld></p><p><r><t>Q</t></r><r><t>1</t></r></p></rich></tx></title>",
      [named],
      "Q1"
    ]
  ])("title of %s", (content, series, title) => {
    expect(parseChartTitle(node(content), series)).toBe(title)
  })
})

const colorElement = (name: string, hex: string) => `<${name}><srgbClr val="${hex}"/></${name}>`

const gradientStop = (pos: number, hex: string) => `<gs pos="${pos}"><srgbClr val="${hex}"/></gs>`

it("fills areas with one colour of their gradient, pattern or picture", () => {
  // The stop at 0 is written second, to show that the position counts and not the order in the
  // file.
  const areas = [
    `<gradFill><gsLst>${gradientStop(50000, "111111")}${gradientStop(0, "222222")}</gsLst></gradFill>`,
    `<pattFill>${colorElement("fgClr", "111111")}${colorElement("bgClr", "333333")}</pattFill>`,
    "<blipFill/>",
    "<noFill/>",
    "<other/>"
  ].map((fill) => parseChartAreaStyle(node(fill), colors))
  // The pattern gives its background and the picture plain white. A null means explicitly
  // unfilled, while undefined means that no known fill was found.
  expect(areas.map((area) => area?.fill && area.fill.hex)).toEqual([
    "#222222",
    "#333333",
    "#ffffff",
    null,
    undefined
  ])
  // An outline can be switched off and still have its width, and no fill is made up for it.
  expect(parseChartAreaStyle(node(`<ln w="5"><noFill/></ln>`), colors)).toEqual({
    line: { color: null, width: 5 }
  })
})

it("takes categories from the first series that has any", () => {
  const numbers = `<numCache><pt idx="0"><v>1</v></pt></numCache>`
  // An empty string cache comes before a filled number cache.
  const empty = node(`<cat><strRef><strCache/></strRef><numRef>${numbers}</numRef></cat>`)
  const full = node(`<cat><numRef>${numbers}</numRef></cat>`)
  // The empty cache is the one that counts for this series, so its numbers aren't used and the
  // search goes on to the next series.
  expect(categorySource([empty])).toBeUndefined()
  expect(categorySource([empty, full])?.numeric).toBe(true)
  // The highest index of 4 makes a length of 5 without any written count. The gap between has no
  // entries, a point without a value has an empty text, and the negative index is dropped.
  const gap = alignedCache(node(`<pt idx="0"><v>a</v></pt><pt idx="4"/><pt idx="-1"/>`))
  expect(gap).toEqual({
    length: 5,
    points: [
      [0, "a"],
      [4, ""]
    ]
  })
})

it("tells axes, series and moved labels apart", () => {
  // Both axes of a scatter chart are value axes, so only the position tells them apart. The one at
  // the bottom takes the part of the category axis.
  const scatter = node(`<valAx><axPos val="l"/></valAx><valAx><axPos val="b"/></valAx>`)
  expect(categoryAxisNode(scatter, "scatter")).toEqual({ axPos: { "@_val": "b" } })
  // Bars need a real category axis, and a value axis at the bottom doesn't pass for one.
  expect(categoryAxisNode(scatter, "bar")).toBeUndefined()
  expect(labelsNextToZero(node("<axId/>"))).toBe(true)
  expect(labelsNextToZero(node(`<crossesAt val="0"/>`))).toBe(false)
  // An index has to be written in plain digits and fit into 32 bits: 1e3 fails the first rule and
  // 4294967296, two to the power of 32, the second.
  const ids = ["3", "1e3", "4294967296"].map((id) => node(`<idx val="${id}"/>`))
  expect(ids.map((ser) => categorySeriesSource(ser, "bar")?.index)).toEqual([
    3,
    undefined,
    undefined
  ])
  const moved = (content: string) =>
    pointLabelOffset(node(`<layout><manualLayout>${content}</manualLayout></layout>`))
  // A direction that isn't written counts as not moved. In edge mode x is a place and not a
  // distance, so there is no offset.
  expect(moved(`<x val="0.05"/>`)).toEqual({ x: 0.05, y: 0 })
  expect(moved(`<xMode val="edge"/><x val="0.05"/>`)).toBeUndefined()
})
