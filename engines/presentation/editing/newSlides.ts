/*
 * Makes an empty slide from a layout and lists it behind another. The layout follows from the
 * slide before; its placeholders are written into a new part, which is linked to the layout. Date,
 * footer and number are left out at first and then copied from a neighbouring slide that shows
 * them. The new part travels in its own package graph, since the model learns of the slide only in
 * the last step.
 */
import {
  changePartXml,
  type PartPath,
  readPartXml,
  RELATIONSHIP_TYPES
} from "../../office-files/index.ts"
import type { PptxSourceModel, Slide, SlideLayout } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import {
  type PlaceholderFamily,
  placeholderFamily,
  placeholderOf
} from "../reading/inherited/placeholders/placeholderFamily.ts"
import { carryNamespaces } from "../writing/carryNamespaces.ts"
import { locateShapeTree } from "../writing/locate.ts"
import { type AddedPart, addXmlPart, NAMESPACES, TREE_PROPERTIES } from "./addXmlPart.ts"
import { linkParts, nextDrawingShapeIds } from "./changeDeck.ts"
import { placeholderXml } from "./placeholders.ts"
import { relinkElement } from "./relinkElement.ts"
import { listNewSlide } from "./slideOperations.ts"

/** An empty slide behind another one. Null stands for the last one, if there is any. */
export function addSlide(source: PptxSourceModel, after: PartPath | null): PptxSourceModel {
  const { slidePartPaths } = source.presentation
  // With three slides, null gives place 2: the slide before is the third, and there is none after
  // it.
  const place = after === null ? slidePartPaths.length - 1 : slidePartPaths.indexOf(after)
  const [before, next] = [place, place + 1].map((at) =>
    findByPartPath(source.slides, slidePartPaths[at] ?? "")
  )
  const layout = chooseLayout(source, before)
  // Behind a title slide, which shows no number, the others say whether slides have one.
  const isAlike = (slide: Slide | undefined) => slide?.layoutPartPath === layout.partPath
  // The slide before wins if it has the chosen layout, then the one after, and failing both the
  // one before. Without a model the slide gets no footers.
  const model = [before, next].find(isAlike) ?? before
  const added = addEmptySlide(source, layout)
  return listNewSlide(source, model ? withFooters(source, added, model) : added, after)
}

/** That of the slide before, but no second title slide. A deck begins with one. */
function chooseLayout(
  { slideLayouts, slideMasters }: PptxSourceModel,
  before: Slide | undefined
): SlideLayout {
  const current = before && findByPartPath(slideLayouts, before.layoutPartPath)
  if (current && current.type !== "title") return current
  // Stays with the master of the title slide. Without a slide before, the first master is taken.
  const masterPath = current?.masterPartPath ?? slideMasters[0]?.partPath
  const layouts = slideLayouts.filter(({ masterPartPath }) => masterPartPath === masterPath)
  const wanted = current ? ["obj", "tx"] : ["title"]
  // The first layout in the master's order that has either type is chosen; "obj" has no precedence
  // over "tx".
  const chosen = layouts.find(({ type }) => wanted.includes(type ?? ""))
  // If no type fits, even a second title slide is better than none, and a deck without slides
  // takes the first layout of its master.
  const layout = chosen ?? current ?? layouts[0]
  if (!layout) throw new Error("the presentation has no layout for a slide")
  return layout
}

/**
 * What addEmptySlide leaves out and withFooters copies. Both must go by the same set, or a
 * placeholder could appear twice or not at all.
 */
const FOOTERS: ReadonlySet<PlaceholderFamily | undefined> = new Set([
  "date",
  "footer",
  "slideNumber",
  "header"
])

function addEmptySlide({ packageGraph }: PptxSourceModel, layout: SlideLayout): AddedPart {
  const placeholders = layout.shapes.flatMap((shape) => {
    const placeholder = placeholderOf(shape)
    if (!placeholder || FOOTERS.has(placeholderFamily(placeholder))) return []
    // A number at the end of the layout's name is dropped: "Title 1" becomes "Title". A name that
    // is nothing but a number leaves no label, hence the fallback.
    return { ...placeholder, label: (shape.name ?? "").replace(/\s*\d*$/, "") || "Placeholder" }
  })
  // The ids run from 2, so three placeholders get 2, 3 and 4.
  const drawings = placeholders.map((placeholder, place) =>
    placeholderXml("", { ...placeholder, id: `${place + 2}` })
  )
  const { graph, partPath } = addXmlPart(
    packageGraph,
    "slide",
    `<p:sld ${NAMESPACES}><p:cSld><p:spTree>${TREE_PROPERTIES}${drawings.join("")}</p:spTree></p:cSld><p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sld>`
  )
  return {
    graph: linkParts(graph, partPath, RELATIONSHIP_TYPES.slideLayout, layout.partPath).graph,
    partPath
  }
}

/** With the date, the footer and the number that another slide has. */
function withFooters(
  { packageGraph }: PptxSourceModel,
  { graph, partPath }: AddedPart,
  model: Slide
): AddedPart {
  const ids = new Set(
    model.shapes.flatMap((shape) => {
      // The model tells which shapes are footers, but the XML is what gets copied, so their ids
      // serve to find the elements. A shape without an id can't be found that way and is skipped.
      const placeholder = placeholderOf(shape)
      return placeholder && FOOTERS.has(placeholderFamily(placeholder)) ? (shape.nodeId ?? []) : []
    })
  )
  const root = readPartXml(packageGraph, model.partPath)
  const footers = (root ? locateShapeTree(root).childrenNamed("sp") : []).filter((drawing) =>
    ids.has(drawing.find("nvSpPr", "cNvPr")?.get("id") ?? "")
  )
  // Taken from the graph that already has the new slide, so that the ids don't clash with those of
  // its placeholders.
  const freeIds = nextDrawingShapeIds(graph, partPath, footers.length)
  let linked = graph
  footers.forEach((footer, place) => {
    footer.find("nvSpPr", "cNvPr")!.set("id", freeIds[place])
    // Each footer's links may add to the graph, so the next one has to build on the result.
    linked = relinkElement(linked, footer, model.partPath, partPath)
  })
  return {
    partPath,
    graph: changePartXml(linked, partPath, (slide) => {
      const tree = locateShapeTree(slide)
      for (const footer of footers) {
        carryNamespaces(footer, tree)
        // An extLst must remain the last child of the tree, so the footers go in ahead of it.
        tree.insert(footer, tree.child("extLst") ?? null)
      }
    })
  }
}
