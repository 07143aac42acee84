/*
 * Builds small packages in memory and checks what adding, editing and cleaning up parts does to
 * them. `packageOf` folds a plain record into a graph by way of `addPackagePart` and
 * `addPartRelationship`, so the helpers under test also make the fixtures. Edits give new graphs
 * and leave the earlier ones usable, which the cleanup test needs: it compares the graph before an
 * edit with the one after.
 */
import { strToU8 } from "fflate"
import { expect, it } from "vitest"
import { changePartXml } from "../editing/changePartXml.ts"
import {
  addPackagePart,
  addPartRelationship,
  nextNumberedPartPath,
  relativeTarget
} from "./changePackage.ts"
import { partBytesAt } from "./findPart.ts"
import type { PackageGraph } from "./PackageGraph.ts"
import { RELATIONSHIP_TYPES } from "./relationships.ts"
import { withoutLostParts } from "./withoutLostParts.ts"

/**
 * "PNG" is in upper case on purpose: a part ending in ".png" must still match this default.
 */
const empty: PackageGraph = {
  parts: [],
  contentTypes: { defaults: [{ extension: "PNG", contentType: "image/png" }], overrides: [] },
  relationships: [],
  rawParts: [],
  media: []
}

interface Link {
  readonly id: string
  readonly to: string
  readonly type?: string
}

/** A package whose parts name the links that `xml` has. */
const packageOf = (parts: Readonly<Record<string, { xml?: string; links?: readonly Link[] }>>) =>
  Object.entries(parts).reduce((graph, [partPath, { xml, links = [] }]) => {
    // The path "" stands for the package itself, which has links but no bytes.
    const added = partPath
      ? addPackagePart(graph, {
          partPath,
          contentType: partPath.endsWith(".png") ? "image/png" : "application/xml",
          bytes: strToU8(xml ?? "<a/>")
        })
      : graph
    // A group of links comes into being with its first link, so the order of the record sets the
    // order of the groups.
    return links.reduce(
      (linked, { id, to, type = RELATIONSHIP_TYPES.image }) =>
        addPartRelationship(linked, partPath, { id, type, target: relativeTarget(partPath, to) }),
      added
    )
  }, empty)

it("takes away what a change leaves without a reference, with all that hangs on it alone", () => {
  const before = packageOf({
    "": { links: [{ id: "rId1", to: "a/slide.xml" }] },
    "a/slide.xml": {
      xml: `<s><c r:id="rId1"/><p r:embed="rId2"/></s>`,
      links: [
        { id: "rId1", to: "a/chart.xml" },
        { id: "rId2", to: "b/both.png" },
        { id: "rId3", to: "a/layout.xml" }
      ]
    },
    "a/chart.xml": {
      links: [
        { id: "rId1", to: "b/book.xml" },
        { id: "rId2", to: "b/both.png" }
      ]
    },
    "a/layout.xml": {},
    "b/both.png": {},
    "b/book.xml": {},
    "b/forgotten.xml": {}
  })
  const changed = changePartXml(before, "a/slide.xml", (root) => root.child("c")!.remove())
  const settled = withoutLostParts(before, changed)
  // The chart goes with its link, and the book with the chart. The picture stays through the
  // slide's own rId2, the layout because the XML never named rId3, and the forgotten part because
  // nothing led to it before either.
  expect(settled.rawParts!.map(({ partPath }) => partPath)).toEqual([
    "a/slide.xml",
    "a/layout.xml",
    "b/both.png",
    "b/forgotten.xml"
  ])
  // Group 0 is the package's own, group 1 the slide's.
  expect(settled.relationships[1]!.relationships.map(({ id }) => id)).toEqual(["rId2", "rId3"])
})

it("names new parts and their types so that readers without upper case find them", () => {
  const graph = packageOf({ "media/Image9.PNG": {}, "media/image10.jpg": {} })
  // "Image9.PNG" counts despite its case, "image10.jpg" does not because of its suffix: 9 + 1
  // gives 10.
  expect(nextNumberedPartPath(graph, "media/image", ".png")).toBe("media/image10.png")
  // The very same object, since the default already covers the part and no entry is added.
  expect(packageOf({ "media/image1.png": {} }).contentTypes).toBe(empty.contentTypes)
})

const read = (graph: PackageGraph) => new TextDecoder().decode(partBytesAt(graph, "a.xml"))

it("keeps every version of a part", () => {
  const first = packageOf({ "a.xml": { xml: `<a n="0">long text</a>` } })
  const versions = [first]
  for (const n of ["1", "22", "333"]) {
    versions.push(changePartXml(versions.at(-1)!, "a.xml", (root) => root.set("n", n)))
  }
  // A branch that nobody goes on with.
  const other = changePartXml(versions[1]!, "a.xml", (root) => (root.text = "short"))
  // Neither order follows the edits, so an older version is also read after a newer one.
  for (const order of [
    [0, 3, 1, 2],
    [2, 1, 3, 0]
  ]) {
    expect(order.map((place) => read(versions[place]!))).toEqual(
      order.map((place) => `<a n="${["0", "1", "22", "333"][place]}">long text</a>`)
    )
  }
  expect(read(other)).toBe(`<a n="1">short</a>`)
})
