/*
 * Checks edits of slides from end to end. Each test writes a small deck, reads it as editable,
 * sends commands to a session and then looks at the saved package or at the new model. The tests
 * cover what a slide owns when it is copied or deleted, which slides have to be drawn again after
 * a move, and what survives when a paragraph is replaced.
 */
import { strFromU8, unzipSync } from "fflate"
import { expect, it } from "vitest"
import { shape, table, textBox } from "../fixtures/deckElements.ts"
import { type DeckPart, writeDeck } from "../fixtures/writeDeck.ts"
import { readPptx } from "../reading/deck/readPptx.ts"
import { changedSlides } from "./changedSlides.ts"
import { createEditorSession } from "./session/EditorSession.ts"

/**
 * The chart has a workbook of its own, so copying and deleting have to follow links over two
 * levels.
 */
const withChart = (part: DeckPart): string => {
  const id = part.link({
    type: "chart",
    path: "ppt/charts/chart#.xml",
    contentType: "application/vnd.openxmlformats-officedocument.drawingml.chart+xml",
    content: "<c:chartSpace/>",
    links: [
      {
        type: "package",
        path: "ppt/embeddings/book#.xlsx",
        contentType: "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
        content: new Uint8Array(9)
      }
    ]
  })
  return `<p:graphicFrame><p:nvGraphicFramePr><p:cNvPr id="40" name=""/><p:cNvGraphicFramePr/><p:nvPr/></p:nvGraphicFramePr><p:xfrm/><a:graphic><a:graphicData uri="http://schemas.openxmlformats.org/drawingml/2006/chart"><c:chart xmlns:c="c" r:id="${id}"/></a:graphicData></a:graphic></p:graphicFrame>`
}

const LINK = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
/**
 * Its rId2 has to be the one in the relationships below, where it leads to the first slide, the
 * one that gets deleted.
 */
const withLink = `<p:sp><p:nvSpPr><p:cNvPr id="41" name=""><a:hlinkClick r:id="rId2" action="ppaction://hlinksldjump"/></p:cNvPr><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr/></p:sp>`
const links = `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="${LINK}/slideLayout" Target="../slideLayouts/slideLayout1.xml"/><Relationship Id="rId2" Type="${LINK}/slide" Target="slide1.xml"/></Relationships>`

/**
 * These have to be the ids the deck gives its three slides, since the last expectation compares
 * the sections with the deck's own list.
 */
const ids = [256, 257, 258]
const section = (name: string, slides: readonly number[]) =>
  `<p14:section name="${name}"><p14:sldIdLst>${slides.map((id) => `<p14:sldId id="${id}"/>`).join("")}</p14:sldIdLst></p14:section>`

it("copies a slide with all that it owns, and leaves nothing of a deleted one", () => {
  const file = writeDeck({
    slides: [[textBox("One"), withChart], [withLink], [shape({})]],
    parts: { "ppt/slides/_rels/slide2.xml.rels": links },
    presentation: `<p:extLst><p:ext uri="x"><p14:sectionLst xmlns:p14="p14">${section("a", ids.slice(0, 2))}${section("b", ids.slice(2))}</p14:sectionLst></p:ext></p:extLst>`
  })
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const [one, , three] = session.document.presentation.slidePartPaths as [string, string, string]
  // One, two, three becomes one, copy, two, three, then three, one, copy, two, and at last three,
  // copy, two. The copy joins section a behind its original, and the third slide moves from b to
  // the front of a, because a move to the first place has no slide to follow.
  session.apply({ kind: "duplicateSlide", partPath: one })
  session.apply({ kind: "reorderSlide", partPath: three, toIndex: 0 })
  session.apply({ kind: "deleteSlide", partPath: one })
  const parts = unzipSync(session.save())
  // Relationship parts lie in "_rels" folders and so don't match the patterns for slides and
  // charts.
  const names = Object.keys(parts).filter((path) => /slides\/slide|charts\/c|embed/.test(path))
  // Numbers are cut out, as it doesn't matter which ones the copies get. One chart and one
  // workbook are left: those of the copy.
  expect(names.map((path) => path.replace(/\d+/, "")).toSorted()).toEqual([
    "ppt/charts/chart.xml",
    "ppt/embeddings/book.xlsx",
    ...Array<string>(3).fill("ppt/slides/slide.xml")
  ])
  // The jump to the deleted slide has to go in both places, the element and its relationship.
  expect(strFromU8(parts["ppt/slides/slide2.xml"]!)).not.toContain("hlinkClick")
  expect(strFromU8(parts["ppt/slides/_rels/slide2.xml.rels"]!)).not.toContain("rId2")
  const presentation = strFromU8(parts["ppt/presentation.xml"]!)
  // The lazy pattern ends at the first closing tag, so each match holds one section.
  const sections = Array.from(presentation.matchAll(/<p14:section .*?<\/p14:section>/g), ([xml]) =>
    Array.from(xml.matchAll(/sldId id="(\d+)"/g), ([, id]) => Number(id))
  )
  expect(new Set(sections.flat())).toEqual(new Set(session.document.presentation.slideIds))
})

/**
 * The text in the file is only a placeholder. What people see depends on the slide's place.
 */
const number = `<a:bodyPr/><a:p><a:fld id="{1}" type="slidenum"><a:t>‹#›</a:t></a:fld></a:p>`

// The field counts whether a slide takes it from its layout or holds it in a table cell.
it.each([
  { what: "a layout", layout: [shape({ textXml: number })], slide: [] },
  { what: "a table", layout: [], slide: [table([[`<a:tc><a:txBody>${number}</a:txBody></a:tc>`]])] }
])("draws slides again that have moved, where $what shows their number", ({ layout, slide }) => {
  const file = writeDeck({ layouts: [{ shapes: layout }, {}], slides: [slide, slide] })
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const before = session.document
  const { slidePartPaths } = before.presentation
  session.apply({ kind: "reorderSlide", partPath: slidePartPaths[1]!, toIndex: 0 })
  // Both slides trade places, so both numbers change. The result follows the new order.
  expect(changedSlides(before, session.document)).toEqual(slidePartPaths.toReversed())
})

/**
 * The second argument has to close the opening tag itself: ">" for a plain run, or attributes or
 * children along with it.
 */
const run = (text: string, properties = "") =>
  `<a:r><a:rPr lang="fr"${properties}</a:rPr><a:t>${text}</a:t></a:r>`
/**
 * Places count the link as 0, the old text as 1 and the field as 2. The formula between them has
 * no number.
 */
const from = (place: number) => ({ paragraph: 0, run: place })

it("keeps links, fields and formulas of a text that is written anew", () => {
  const link = run("link", `><a:hlinkClick r:id="rId9"/>`)
  const formula = `<mc:AlternateContent xmlns:mc="mc"><mc:Choice Requires="x"/></mc:AlternateContent>`
  const field = `<a:fld id="{1}" type="slidenum"><a:t>4</a:t></a:fld>`
  const text = `<a:p>${link}${formula}${run("old", ">")}${field}<a:endParaRPr/></a:p>`
  const file = writeDeck({
    slides: [
      [
        `<p:sp><p:nvSpPr><p:cNvPr id="2" name=""/><p:cNvSpPr/><p:nvPr/></p:nvSpPr><p:spPr/><p:txBody><a:bodyPr/>${text}</p:txBody></p:sp>`
      ]
    ]
  })
  const session = createEditorSession(readPptx(file, { isEditable: true }))
  const [drawing] = session.document.slides[0]!.shapes
  // One paragraph becomes two. The old run is used twice, once as it was and once in bold, and the
  // field moves to the second paragraph.
  const result = session.apply({
    kind: "replaceParagraphs",
    handle: drawing?.kind === "shape" ? drawing.textBody!.paragraphs[0]!.handle! : { partPath: "" },
    count: 1,
    paragraphs: [
      [
        { from: from(0), text: "link" },
        { from: from(1), text: "new " },
        { from: from(1), text: "bold", patch: { bold: true } }
      ],
      // The slide's number, and not what the file says.
      [{ from: from(2), text: "1" }]
    ]
  })
  expect(result.ok).toBe(true)
  // No piece names the formula, yet it stays behind the link. "new " ends in a space and so needs
  // xml:space. The field keeps the 4 of the file although the command says 1, and both paragraphs
  // get the end properties.
  expect(strFromU8(unzipSync(session.save())["ppt/slides/slide1.xml"]!)).toContain(
    `<a:bodyPr/><a:p>${link}${formula}${run("new ", ">").replace("<a:t>", `<a:t xml:space="preserve">`)}${run("bold", ` b="1">`).replace("></a:rPr>", "/>")}<a:endParaRPr/></a:p><a:p>${field}<a:endParaRPr/></a:p>`
  )
})
