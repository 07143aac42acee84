/*
 * Checks the reading of shape trees from small pieces of XML, and some helpers around it. The
 * builders at the top write single drawings, groups, alternate contents and table cells, and
 * `treeOf` puts them into a tree and parses it both plain and in order. Most expectations name
 * only the fields that matter to them. The last tests call helpers for group properties, handles
 * and field ids directly.
 */
import { describe, expect, it } from "vitest"
import { elementOf, orderedOf } from "../../../office-files/fixtures/elementOf.ts"
import { slideNumberFieldId } from "../../editing/slideNumberFieldId.ts"
import { createSidecarIdFactory } from "../origin/rawSidecars.ts"
import { sourceHandlesEqual } from "../origin/sourceHandlesEqual.ts"
import { groupNonVisualPropertiesAreMinimal } from "./groupNonVisualProperties.ts"
import { parseGeometry } from "./parseGeometry.ts"
import { parseShapeTree } from "./parseShapeTree.ts"
import type { ShapeNode } from "./ShapeNode.ts"

/**
 * The container's own properties, which take no slot. The tree reader also finds the prefix of the
 * container through "grpSpPr".
 */
const PROPERTIES = "<p:nvGrpSpPr/><p:grpSpPr/>"
/**
 * The same text is parsed twice, since the plain tree alone doesn't say how drawings of different
 * kinds are interleaved.
 */
const treeOf = (content: string) => {
  const xml = `<p:spTree>${PROPERTIES}${content}</p:spTree>`
  return parseShapeTree(elementOf(xml), "a", createSidecarIdFactory("a"), orderedOf(xml))
}
/**
 * Without an id the whole "cNvPr" is left out. The one empty paragraph is there so that there is a
 * text handle to look at.
 */
const sp = (id?: number, more = "") =>
  `<p:sp><p:nvSpPr>${id === undefined ? "" : `<p:cNvPr id="${id}"/>`}<p:nvPr>${more}</p:nvPr></p:nvSpPr><p:txBody><a:p/></p:txBody></p:sp>`
const pic = (id: number) =>
  `<p:pic><p:nvPicPr><p:cNvPr id="${id}"/></p:nvPicPr><p:blipFill><a:blip r:embed="rId${id}"/></p:blipFill></p:pic>`
const kindsAndSlots = (nodes: readonly ShapeNode[]) =>
  nodes.map(({ kind, nodeId, handle }) => [kind, nodeId, handle?.orderingSlot])

const group = (content: string) =>
  `<p:grpSp><p:nvGrpSpPr/><p:grpSpPr><a:xfrm><a:chOff x="1" y="2"/><a:chExt cx="3" cy="4"/></a:xfrm></p:grpSpPr>${content}</p:grpSp>`
/**
 * Binds "p1" to a namespace of PresentationML and "n" to an unknown one. So a choice that requires
 * "p1" can be taken, and one that requires "n" can't.
 */
const alternate = (...branches: string[]) =>
  `<mc:AlternateContent xmlns:n="new" xmlns:p1="http://purl.oclc.org/ooxml/presentationml/main">${branches.join("")}</mc:AlternateContent>`
const choice = (requires: string, content: string) =>
  `<mc:Choice Requires="${requires}">${content}</mc:Choice>`
const fallback = (content: string) => `<mc:Fallback>${content}</mc:Fallback>`
/**
 * The left margin of 0 must come out as 0 and not vanish like an absent one.
 */
const cell = (attributes: string, properties = "") =>
  `<a:tc ${attributes}><a:txBody><a:p><a:r><a:t>x</a:t></a:r></a:p></a:txBody><a:tcPr anchor="b" marL="0">${properties}</a:tcPr></a:tc>`

it("keeps the drawing order, and counts slots kind by kind", () => {
  // Slots go by element name in order of first appearance: the two "sp" get 0 and 1, the two "pic"
  // 2 and 3, "contentPart" 4 and "extLst" 5. The list itself stays in drawing order, so picture 3
  // stands second but has slot 2.
  expect(
    kindsAndSlots(treeOf(`${sp(2)}${pic(3)}${sp(4)}<p:contentPart/>${pic(5)}<p:extLst/>`))
  ).toEqual([
    ["shape", "2", 0],
    ["image", "3", 2],
    ["shape", "4", 1],
    ["raw", undefined, 4],
    ["image", "5", 3],
    ["raw", undefined, 5]
  ])
})

it("reads groups in groups", () => {
  const [outer] = treeOf(group(pic(2) + group(sp(3) + pic(4)) + sp(5)))
  expect(outer).toMatchObject({
    kind: "group",
    childTransform: { offsetX: 1, offsetY: 2, width: 3, height: 4 },
    children: [{ nodeId: "2" }, { children: [{ nodeId: "3" }, { nodeId: "4" }] }, { nodeId: "5" }]
  })
  // The group has only a child offset and extent, which must not pass for a transform of its own.
  expect(outer).not.toHaveProperty("transform")
})

describe("alternate contents", () => {
  it.each([
    { when: "it is understood", content: [choice("p1 a", sp(2)), fallback(sp(3))], taken: "2" },
    { when: "nothing is required", content: [choice("", sp(2)), fallback(sp(3))], taken: "2" },
    { when: "it needs something new", content: [choice("n", sp(2)), fallback(sp(3))], taken: "3" },
    {
      when: "nobody knows the prefix",
      content: [choice("p14", sp(2)), fallback(sp(3))],
      taken: "3"
    },
    { when: "it holds no drawing", content: [choice("a", "<p:x/>"), fallback(sp(3))], taken: "3" }
  ])("take a branch when $when", ({ content, taken }) => {
    // The shape in front takes slot 0 and the alternate content slot 1. The drawing from the
    // chosen branch inherits that slot, not one counted within the branch.
    const [first, node] = treeOf(sp(9) + alternate(...content))
    expect(first?.nodeId).toBe("9")
    expect(node).toMatchObject({ kind: "shape", nodeId: taken, handle: { orderingSlot: 1 } })
    // The whole element comes last among the sidecars of the drawing, so that the branches not
    // taken are kept too.
    const whole = node?.rawSidecars?.at(-1)
    expect(whole?.node.name).toBe("mc:AlternateContent")
    expect(whole).not.toHaveProperty("orderingSlot")
  })

  // The choice needs something unknown and the fallback is empty, so no branch yields a drawing.
  it("stay whole without one", () => {
    expect(treeOf(alternate(choice("n", sp(2)), fallback("")))).toMatchObject([
      { kind: "raw", raw: { node: { name: "mc:AlternateContent" } } }
    ])
  })

  it("hide their texts from an editor, and groups those of shapes without an id", () => {
    // Both shapes without an id have slot 1 in their own container, the one in the group after
    // shape 2 and the outer one after the group. The slot alone would not tell them apart.
    const group = `<p:grpSp>${PROPERTIES}${sp(2)}${sp()}${alternate(choice("a", sp(3)))}</p:grpSp>`
    const nodes = [...treeOf(group + sp() + alternate(choice("a", sp(4))))].flatMap((node) =>
      node.kind === "group" ? node.children : [node]
    )
    // In order: shape 2 in the group, the one without an id there, shape 3 from a branch, the
    // outer one without an id, and shape 4 from a branch. Only the first and the fourth can be
    // addressed, by id and by slot.
    expect(
      nodes.map((node) => node.kind === "shape" && node.textBody?.paragraphs[0]!.handle?.nodeId)
    ).toEqual(["text:shape:2:p:0", undefined, undefined, "text:slot:1:p:0", undefined])
  })
})

it("reads placeholders, also an empty one and one of a frame that stays raw", () => {
  const frame = `<p:graphicFrame><p:nvGraphicFramePr><p:cNvPr id="5"/><p:nvPr><p:ph idx="2"/></p:nvPr></p:nvGraphicFramePr></p:graphicFrame>`
  const nodes = treeOf(
    sp(2, `<p:ph/>`) + sp(3, `<p:ph type="title" hasCustomPrompt="1" sz="half"/>`) + sp(4) + frame
  )
  // The false stands for shape 4, which must not have the key at all.
  expect(nodes.map((node) => "placeholder" in node && node.placeholder)).toEqual([
    {},
    { type: "title", hasCustomPrompt: true, size: "half" },
    false,
    { index: 2 }
  ])
})

describe("geometry", () => {
  // Only a formula of the form "val n" gives an adjust value: "val -50" becomes -50, while "+- 1 2
  // 3" is dropped. An empty list leaves no `adjustValues`, and an element of each kind together
  // gives no geometry.
  it.each([
    { xml: `<a:prstGeom/><a:custGeom/>`, geometry: undefined },
    { xml: `<a:prstGeom prst="rect"><a:avLst/></a:prstGeom>`, geometry: { preset: "rect" } },
    {
      xml: `<a:prstGeom prst="x"><a:avLst><a:gd name="adj1" fmla="val -50"/><a:gd name="b" fmla="+- 1 2 3"/></a:avLst></a:prstGeom>`,
      geometry: { preset: "x", adjustValues: { adj1: -50 } }
    },
    { xml: `<a:custGeom/>`, geometry: { kind: "custom", paths: [] } },
    { xml: ``, geometry: undefined }
  ])("$xml", ({ xml, geometry }) => {
    const properties = `<p:spPr>${xml}</p:spPr>`
    expect(parseGeometry(elementOf(properties), orderedOf(properties))).toEqual(geometry)
  })
})

it("reads a table with its spans, borders and texts", () => {
  const [table] = treeOf(
    `<p:graphicFrame><p:nvGraphicFramePr><p:cNvPr id="7"/></p:nvGraphicFramePr><a:graphic><a:graphicData uri="t"><a:tbl><a:tblPr firstRow="1" bandRow="0"><a:tableStyleId>{A}</a:tableStyleId></a:tblPr><a:tblGrid><a:gridCol w="5"/><a:gridCol w="6"/></a:tblGrid><a:tr h="9">${cell(`gridSpan="2"`, `<a:lnT w="1"/><a:noFill/>`)}${cell(`hMerge="1"`)}</a:tr></a:tbl></a:graphicData></a:graphic></p:graphicFrame>`
  )
  // The run's address is made of frame id 7, row 0, cell 0, paragraph 0 and run 0. The anchor is
  // written on the cell but expected on the text body.
  expect(table).toMatchObject({
    kind: "table",
    table: {
      tableStyleId: "{A}",
      styleOptions: { firstRow: true },
      columns: [{ width: 5 }, { width: 6 }],
      rows: [
        {
          height: 9,
          cells: [
            {
              gridSpan: 2,
              marginLeft: 0,
              borders: { top: { width: 1 } },
              fill: { kind: "none" },
              textBody: {
                properties: { anchor: "bottom" },
                paragraphs: [
                  { runs: [{ text: "x", handle: { nodeId: "text:table:7:0:0:p:0:r:0" } }] }
                ]
              }
            },
            { hMerge: true }
          ]
        }
      ]
    }
  })
})

// Both chart frames have a child with the local name "chart" and a relationship id. What separates
// them is the end of the uri, "/chart" against "/chartex". For a diagram the uri plays no part,
// only "relIds" does.
it.each([
  {
    frame: `<a:graphicData uri="http://purl.oclc.org/ooxml/drawingml/chart"><c:chart r:id="rId2"/></a:graphicData>`,
    kind: "chart"
  },
  {
    frame: `<a:graphicData uri="http://schemas.microsoft.com/office/drawing/2014/chartex"><cx:chart r:id="rId2"/></a:graphicData>`,
    kind: "raw"
  },
  { frame: `<a:graphicData uri="d"><dgm:relIds r:dm="rId3"/></a:graphicData>`, kind: "smartArt" },
  { frame: `<a:graphicData uri="o"><p:oleObj/></a:graphicData>`, kind: "raw" }
])("tells what a frame holds: $kind", ({ frame, kind }) => {
  const graphic = `<a:graphic>${frame}</a:graphic>`
  expect(treeOf(`<p:graphicFrame>${graphic}</p:graphicFrame>`)[0]?.kind).toBe(kind)
})

it("keeps what it doesn't read, and effects that lack what they need", () => {
  const [node] = treeOf(
    `<p:sp><p:nvSpPr><p:cNvPr id="2"><a:hlinkClick r:id="rId9"/></p:cNvPr></p:nvSpPr><p:spPr><a:xfrm/><a:sp3d/><a:effectLst><a:glow/><a:blur rad="5"/></a:effectLst></p:spPr><p:extLst>x</p:extLst></p:sp>`
  )
  // The order is that of the collectors: unknown children of the shape, then its properties, then
  // its effects. Slots are positions within the parent: "extLst" is the third child of the shape
  // and has 2, "sp3d" the second of "spPr" and has 1. The glow has neither radius nor colour and
  // comes last, without a slot.
  expect(node?.rawSidecars?.map(({ node, orderingSlot }) => [node, orderingSlot])).toEqual([
    [{ name: "p:extLst", text: "x" }, 2],
    [{ name: "a:hlinkClick", attributes: { "r:id": "rId9" } }, 0],
    [{ name: "a:sp3d" }, 1],
    [{ name: "a:blur", attributes: { rad: "5" } }, 1],
    [{ name: "a:glow" }, undefined]
  ])
})

it.each([
  { more: "", isMinimal: true },
  { more: ` descr="x"`, isMinimal: false }
])("tells a group with nothing but a name: $more", ({ more, isMinimal }) => {
  // The blank within "nvPr" must not count as content. `parseGroup` keeps the element as a sidecar
  // only when the answer is false.
  const xml = `<p:nvGrpSpPr xmlns:a="a"><p:cNvPr id="1" name="G"${more}/><p:cNvGrpSpPr/><p:nvPr> </p:nvPr></p:nvGrpSpPr>`
  expect(groupNonVisualPropertiesAreMinimal(elementOf(xml))).toBe(isMinimal)
})

// An id and a slot can't be compared with each other, so the first pair differs. Where both have
// an id, a slot on one side only doesn't matter. With neither, the part decides, and a missing
// handle equals none of the others.
it.each([
  { left: { partPath: "a", nodeId: "4" }, right: { partPath: "a", orderingSlot: 2 }, equal: false },
  {
    left: { partPath: "a", nodeId: "4", orderingSlot: 1 },
    right: { partPath: "a", nodeId: "4" },
    equal: true
  },
  { left: { partPath: "a" }, right: { partPath: "a" }, equal: true },
  { left: { partPath: "a" }, right: { partPath: "b" }, equal: false },
  { left: undefined, right: { partPath: "a" }, equal: false }
])("compares handles: $left and $right", ({ left, right, equal }) => {
  expect(sourceHandlesEqual(left, right)).toBe(equal)
})

it("gives each slide number field the same id again", () => {
  // A literal, so that the id must be the same in each run. The 255 shows in hexadecimal at its
  // end, as "ff".
  expect(slideNumberFieldId("a", "255")).toBe("{e40c292c-0000-4000-8000-0000000000ff}")
})
