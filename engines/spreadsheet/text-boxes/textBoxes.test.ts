/*
 * Tests the reading of text boxes through a whole workbook: shapes are written as drawing XML,
 * packed into a file and read back by the drawing discovery. That way anchors, links and warnings
 * are covered together with styles and bullets. The helpers fill in whatever XML a test doesn't
 * mention, so each test shows only what it is about.
 */
import { expect, it } from "vitest"
import { createDrawingDiscovery } from "../drawings/createDrawingDiscovery.ts"
import { writeRelationships, writeWorkbook } from "../fixtures/writeWorkbook.ts"
import { validateXlsxPackage } from "../package/validateXlsxPackage.ts"

const MAIN = "http://schemas.openxmlformats.org/drawingml/2006/main"
const SHEET = "http://schemas.openxmlformats.org/drawingml/2006/spreadsheetDrawing"
const LINKS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
/**
 * Cells are counted from 0. The box ends at the start of column 3 and row 5, so the last cell it
 * covers is in column 2 and row 4, as the first test expects.
 */
const from = "<x:from><x:col>1</x:col><x:row>2</x:row></x:from>"
const to = "<x:to><x:col>3</x:col><x:row>5</x:row></x:to>"

/**
 * Each member is raw XML: attributes for the marker and the body, elements for the others.
 */
interface Shape {
  readonly marker?: string
  readonly properties?: string
  readonly body?: string
  readonly listStyle?: string
  readonly paragraphs?: string
}
/**
 * The marker defaults to that of a real text box. Passing an empty one gives a plain shape.
 */
const shape = ({ marker = 'txBox="1"', properties = "", ...text }: Shape): string =>
  `<x:twoCellAnchor>${from}${to}<x:sp><x:nvSpPr><x:cNvPr id="2" name="Box"/><x:cNvSpPr ${marker}/></x:nvSpPr><x:spPr>${properties}</x:spPr><x:txBody><a:bodyPr ${text.body ?? ""}/><a:lstStyle>${text.listStyle ?? ""}</a:lstStyle>${text.paragraphs ?? "<a:p/>"}</x:txBody></x:sp></x:twoCellAnchor>`

async function read(...shapes: readonly Shape[]) {
  const drawing = `<x:wsDr xmlns:x="${SHEET}" xmlns:a="${MAIN}" xmlns:r="${LINKS}">${shapes.map(shape).join("")}</x:wsDr>`
  // The quote within the first link closes its attribute early, which adds the external target
  // mode to the relationship. The second link has no such mode and stays within the workbook.
  const bytes = writeWorkbook({
    parts: {
      "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([
        ["../drawings/drawing1.xml", "drawing"]
      ]),
      "xl/drawings/drawing1.xml": drawing,
      "xl/drawings/_rels/drawing1.xml.rels": writeRelationships([
        ['https://example.com/" TargetMode="External', "hyperlink"],
        ["#Sheet1!A1", "hyperlink"]
      ])
    }
  })
  const { extensions } = await validateXlsxPackage(bytes, {
    projections: {},
    extensions: { drawings: createDrawingDiscovery() }
  })
  return extensions.drawings.output
}
/**
 * The first argument has to close the opening tag itself, which is why callers end it with ">" or
 * with ">" and child elements. An argument of just ">" means no properties.
 */
const paragraph = (properties: string, runs = ""): string =>
  `<a:p><a:pPr ${properties}</a:pPr>${runs}</a:p>`

it("reads how a box looks, and what each piece of its text is like", async () => {
  const { textBoxes, warnings } = await read({
    properties:
      '<a:xfrm rot="5400000" flipV="1"/><a:solidFill><a:schemeClr val="bg1"><a:shade val="50000"/></a:schemeClr></a:solidFill><a:ln w="19050"><a:solidFill><a:srgbClr val="ff0000"/></a:solidFill></a:ln>',
    body: 'anchor="ctr" anchorCtr="1" vert="vert270" wrap="none" vertOverflow="ellipsis" lIns="0" upright="1"',
    listStyle: '<a:lvl1pPr algn="r"><a:defRPr sz="1600" b="1"/></a:lvl1pPr>',
    paragraphs: paragraph(
      'indent="-9525" marL="19050">',
      '<a:r><a:rPr b="0" u="sng" baseline="30000"><a:latin typeface="Georgia"/><a:hlinkClick r:id="rId1"/></a:rPr><a:t>One</a:t></a:r><a:br/><a:r><a:rPr sz="150000"><a:latin typeface="+mn-lt"/><a:hlinkClick r:id="rId2"/></a:rPr><a:t>two</a:t></a:r>'
    )
  })
  // The oversized font, the theme font and the inner link are dropped without a warning.
  expect(warnings).toEqual([])
  // White at a shade of 50 % is #808080, and 19050 units are 2 pixels. The text is turned by 0 +
  // 180 - 90 = 90 degrees, as the box is both flipped and upright. "One" overrides the bold of its
  // level but keeps the size of 16 points. "two" names a size above the limit, so it keeps 16
  // points as well.
  expect(textBoxes).toEqual([
    {
      id: "xl/drawings/drawing1.xml#0",
      sheetName: "Sheet1",
      zIndex: 0,
      anchor: expect.objectContaining({ startRow: 2, startColumn: 1, endRow: 4, endColumn: 2 }),
      style: {
        backgroundColor: "#808080",
        borderColor: "#FF0000",
        borderWidthPixels: 2,
        centersTextBlock: true,
        clipsTextHorizontally: false,
        clipsTextVertically: true,
        padding: { top: 4.8, right: 9.6, bottom: 4.8, left: 0 },
        rotationDegrees: 90,
        textRotationDegrees: 90,
        verticalAlignment: "center",
        writingMode: "sideways-lr",
        wrap: false
      },
      paragraphs: [
        {
          alignment: "right",
          direction: "ltr",
          indent: { firstLinePixels: -1, marginPixels: 2 },
          runs: [
            {
              text: "One",
              link: "https://example.com/",
              style: {
                bold: false,
                fontSizePoints: 16,
                underline: true,
                verticalAlign: "superscript",
                fontFamily: "Georgia"
              }
            },
            { text: "\n", style: { bold: true, fontSizePoints: 16 } },
            { text: "two", style: { bold: true, fontSizePoints: 16 } }
          ]
        }
      ]
    }
  ])
})

it("counts the points of its lists", async () => {
  // The start is written on every item, so the tests also show that a running count ignores it.
  const numbered = (type: string, level = 0, start = 1): string =>
    paragraph(`lvl="${level}"><a:buAutoNum type="${type}" startAt="${start}"/>`)
  // The second level has a character as its bullet by default, which items with a numbering of
  // their own override.
  const { textBoxes } = await read({
    listStyle: '<a:lvl2pPr><a:buChar char="•"/></a:lvl2pPr>',
    paragraphs: [
      numbered("arabicPeriod"),
      numbered("romanUcParenBoth", 1, 4),
      numbered("romanUcParenBoth", 1, 4),
      numbered("arabicPeriod"),
      numbered("romanUcParenBoth", 1, 4),
      paragraph('lvl="1">'),
      numbered("alphaLcParenR", 0, 28),
      paragraph(">"),
      numbered("alphaLcParenR"),
      numbered("moon", 0, 40_000),
      paragraph('lvl="1"><a:buNone/>')
    ].join("")
  })
  // The second "(IV)" follows "2.", which ended the count of the deeper level. 28 is the second
  // round of letters, so "bb)". The paragraph without a bullet ends the count, and the letters
  // begin again at "a)". An unknown scheme counts in digits, with its start cut to 32767. The last
  // item refuses the character of its level.
  expect(textBoxes[0]!.paragraphs.map(({ bullet }) => bullet)).toEqual([
    "1.",
    "(IV)",
    "(V)",
    "2.",
    "(IV)",
    "•",
    "bb)",
    undefined,
    "a)",
    "32767.",
    undefined
  ])
})

it("leaves out what is no text box, and tells of it", async () => {
  // Three ways to fail: a shape without a marker, a marker that is no boolean, and more text than
  // is taken.
  const { textBoxes, warnings } = await read(
    { marker: "" },
    { marker: 'txBox="perhaps"' },
    { paragraphs: `<a:p><a:r><a:t>${"x".repeat(200_000)}</a:t></a:r></a:p>` }
  )
  // One bad shape doesn't make the whole read fail; each gives a warning instead.
  expect(textBoxes).toEqual([])
  expect(warnings.map(({ reason }) => reason)).toEqual([
    "drawing-unreadable",
    "text-box-unreadable",
    "text-box-unreadable"
  ])
})
