/*
 * Runs the discovery of drawings on small workbooks written in memory, and checks what it finds
 * and warns of. Most tests put drawing XML together from the helpers and pass it to discover,
 * which takes it through the validation of a whole package. The test of fitDrawingAnchor needs no
 * workbook and calls the function directly.
 */
import { expect, it } from "vitest"
import { writeRelationships, writeWorkbook } from "../fixtures/writeWorkbook.ts"
import { validateXlsxPackage } from "../package/validateXlsxPackage.ts"
import { createDrawingDiscovery } from "./createDrawingDiscovery.ts"
import { fitDrawingAnchor } from "./fitDrawingAnchor.ts"

const XDR = "http://schemas.openxmlformats.org/drawingml/2006/spreadsheetDrawing"
const A = "http://schemas.openxmlformats.org/drawingml/2006/main"
const R = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
const MC = "http://schemas.openxmlformats.org/markup-compatibility/2006"

/**
 * Columns and rows count from 0, and offsets are in EMU, with 9525 to a pixel.
 */
const marker = (column: number, columnOffset: number, row: number, rowOffset: number) =>
  `<xdr:col>${column}</xdr:col><xdr:colOff>${columnOffset}</xdr:colOff><xdr:row>${row}</xdr:row><xdr:rowOff>${rowOffset}</xdr:rowOff>`
/**
 * From 1 pixel into column 1, at the top of row 2, to the left edge of column 4, 2 pixels into row
 * 8. Nothing of column 4 is covered, so the tests expect 3 as the last column.
 */
const between = (content: string) =>
  `<xdr:twoCellAnchor><xdr:from>${marker(1, 9525, 2, 0)}</xdr:from><xdr:to>${marker(4, 0, 8, 19050)}</xdr:to>${content}<xdr:clientData/></xdr:twoCellAnchor>`
const chart = (link: string) =>
  `<xdr:graphicFrame><a:graphic><a:graphicData><c:chart r:id="${link}"/></a:graphicData></a:graphic></xdr:graphicFrame>`
/**
 * Rotation is in 60,000ths of a degree, so 5400000 is 90 degrees.
 */
const picture = (link: string, more = "") =>
  `<xdr:pic><xdr:nvPicPr><xdr:cNvPr id="3" name="Logo"/></xdr:nvPicPr><xdr:blipFill><a:blip ${link}/>${more}</xdr:blipFill><xdr:spPr><a:xfrm rot="5400000" flipH="1"><a:off x="500" y="0"/><a:ext cx="250" cy="100"/></a:xfrm></xdr:spPr></xdr:pic>`

type Links = Parameters<typeof writeRelationships>[0]

/**
 * Writes a workbook with one sheet and one drawing part. The drawing comes first among the sheet's
 * relationships, as the sheet names it by rId1, and further sheet links follow it. The other links
 * belong to the drawing part.
 */
const discover = async (drawing: string, links: Links, sheetLinks: Links = []) => {
  const bytes = writeWorkbook({
    sheets: [{ name: "Sales", xml: `<sheetData/><drawing r:id="rId1"/>` }],
    parts: {
      "xl/worksheets/_rels/sheet1.xml.rels": writeRelationships([
        ["../drawings/d.xml", "drawing"],
        ...sheetLinks
      ]),
      "xl/drawings/d.xml": `<xdr:wsDr xmlns:xdr="${XDR}" xmlns:a="${A}" xmlns:r="${R}" xmlns:mc="${MC}" xmlns:c="c">${drawing}</xdr:wsDr>`,
      "xl/drawings/_rels/d.xml.rels": writeRelationships(links),
      "xl/charts/chart1.xml": "<chart/>",
      "xl/comments1.xml": "<comments/>",
      "xl/media/logo.png": new Uint8Array([1, 2, 3]),
      "[Content_Types].xml": `<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="png" ContentType="image/png"/><Default Extension="xml" ContentType="application/xml"/></Types>`
    }
  })
  const { extensions } = await validateXlsxPackage(bytes, {
    extensions: { drawings: createDrawingDiscovery() }
  })
  return extensions.drawings.output
}

it("finds charts with their place and their order, each part once", async () => {
  // The group is 952500 EMU or 100 pixels wide and high, and counts 100 units each way inside. The
  // chart at 50 and 10 with a size of 50 by 20 thus begins 50 pixels across and 10 down. With the
  // group's own offset of 1 pixel, that makes 51 and 10.
  const inGroup = `<xdr:grpSp><xdr:grpSpPr><a:xfrm><a:ext cx="952500" cy="952500"/><a:chOff x="0" y="0"/><a:chExt cx="100" cy="100"/></a:xfrm></xdr:grpSpPr><xdr:graphicFrame><xdr:xfrm><a:off x="50" y="10"/><a:ext cx="50" cy="20"/></xdr:xfrm><a:graphic><a:graphicData><c:chart r:id="rId1"/></a:graphicData></a:graphic></xdr:graphicFrame></xdr:grpSp>`
  const alone = `<xdr:oneCellAnchor><xdr:from>${marker(1, 0, 1, 0)}</xdr:from><xdr:ext cx="952500" cy="952500"/>${chart("rId1")}</xdr:oneCellAnchor>`
  // Three frames link to the same chart part, which must come out once, while each frame keeps a
  // reference of its own.
  const found = await discover(between(chart("rId1")) + alone + between(inGroup), [
    ["../charts/chart1.xml", "chart"]
  ])
  expect(found.chartParts).toEqual([{ partPath: "xl/charts/chart1.xml", xml: "<chart/>" }])
  const [drawing] = found.chartBearingDrawings
  expect(drawing!.attachment.worksheet.name).toBe("Sales")
  const cells = { startRow: 2, startColumn: 1, endRow: 8, endColumn: 3 }
  expect(
    drawing!.references.map(({ zIndex, anchor }) => Object.assign({ zIndex }, anchor))
  ).toEqual([
    { zIndex: 0, ...cells, startOffset: { x: 1, y: 0 }, endOffset: { x: 0, y: 2 } },
    {
      zIndex: 1,
      startRow: 1,
      startColumn: 1,
      startOffset: { x: 0, y: 0 },
      size: { width: 100, height: 100 },
      endRow: 5,
      endColumn: 2
    },
    { zIndex: 2, ...cells, startOffset: { x: 51, y: 10 }, size: { width: 50, height: 20 } }
  ])
  expect(found.warnings).toEqual([])
})

it("finds the last cell of what hangs on one corner", () => {
  // The end cells are placeholders, which the function replaces because there is a size.
  const anchor = { startRow: 1, startColumn: 1, endRow: 0, endColumn: 0 }
  const size = { width: 150, height: 50 }
  const sheet = {
    rowData: { 1: { h: 10 }, 2: { hd: 1 } },
    columnData: { 1: { w: 140 } },
    defaultRowHeight: 20,
    defaultColumnWidth: 64,
    rowCount: 100,
    columnCount: 20
  }
  const { endRow, endColumn } = fitDrawingAnchor({ ...anchor, size }, sheet)
  // Row 1 takes 10 of the 50 pixels, the hidden row 2 nothing, and rows 3 and 4 take 20 each.
  // Column 1 takes 140 of the 150, and column 2 the rest.
  expect([endRow, endColumn]).toEqual([4, 2])
  // Without a size, the very same object comes back.
  expect(fitDrawingAnchor(anchor, sheet)).toBe(anchor)
})

it("finds pictures, turned and cut, and loads none from outside", async () => {
  // Cuts are in 1000ths of a percent, so 25000 is a quarter of the width at each side.
  const cut = picture(`r:embed="rId1"`, `<a:srcRect l="25000" r="25000"/>`)
  const found = await discover(between(cut) + between(picture(`r:embed="rId2"`)), [
    ["../media/logo.png", "image"],
    ["../media/gone.png", "image"]
  ])
  expect(found.imageParts).toEqual([
    {
      partPath: "xl/media/logo.png",
      contentType: "image/png",
      bytes: new Uint8Array([1, 2, 3])
    }
  ])
  // The length of the list is compared too, so the picture whose part isn't in the package must
  // give no reference.
  expect(found.imageBearingDrawings[0]!.references).toMatchObject([
    {
      name: "Logo",
      rotation: 90,
      flipHorizontal: true,
      flipVertical: false,
      crop: { top: 0, right: 0.25, bottom: 0, left: 0.25 },
      imagePartPath: "xl/media/logo.png"
    }
  ])
  expect(found.warnings.map(({ reason }) => reason)).toEqual(["image-unreadable"])
})

it("takes the newer chart where a file has an older picture of it, and leaves damaged drawings out", async () => {
  // The namespace behind cx1 is a known one, so the chart is chosen. Taking the picture would show
  // up as a warning, as rId2 leads nowhere.
  const both = `<mc:AlternateContent><mc:Choice xmlns:cx1="http://schemas.microsoft.com/office/drawing/2015/9/8/chartex" Requires="cx1">${chart("rId1")}</mc:Choice><mc:Fallback>${picture(`r:embed="rId2"`)}</mc:Fallback></mc:AlternateContent>`
  // The namespace behind sle is unknown, so the empty shape of the fallback is taken. It holds no
  // text box and gives the one warning expected below.
  const slicer = `<mc:AlternateContent><mc:Choice xmlns:sle="urn:slicer" Requires="sle">${chart("rId9")}</mc:Choice><mc:Fallback><xdr:sp/></mc:Fallback></mc:AlternateContent>`
  const found = await discover(between(both) + between(slicer), [["../charts/chart1.xml", "chart"]])
  expect(found.chartBearingDrawings[0]!.references).toHaveLength(1)
  expect(found.warnings).toHaveLength(1)
  // The element that is never closed makes the whole part unreadable, yet discovery still returns
  // a result.
  const damaged = await discover("<open>", [])
  expect(damaged.warnings).toEqual([
    { reason: "drawing-unreadable", partPath: "xl/drawings/d.xml" }
  ])
})

it("tells of comments, which nobody sees here", async () => {
  const found = await discover("", [], [["../comments1.xml", "comments"]])
  // The comments part is empty, so the warning doesn't depend on a note being found.
  expect(found.warnings).toEqual([{ reason: "comments", partPath: "xl/comments1.xml" }])
})
