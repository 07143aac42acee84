/*
 * Copies, adds, deletes and moves slides by changing the presentation part's XML and the package's
 * relationships. Whoever names a slide has it looked up first, which gives the numeric id and the
 * relationship id that the list edits need, or throws. A copy ends in the same step that takes in
 * any other new part. Deleting also goes through the other parts, since those may link to the
 * slide.
 */
import {
  changePartXml,
  type EditableElement,
  isRelationshipOfType,
  type PackageGraph,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget,
  resolveSingleRel
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { AddedPart } from "./addXmlPart.ts"
import { linkParts, nextSlideNumericId, withPackage } from "./changeDeck.ts"
import { copyPart } from "./copyPart.ts"
import { listSlide, moveListedSlide, namedLink, type SlideEntry, unlistSlide } from "./slideList.ts"

/** A copy right behind the slide, with notes, charts and diagrams of its own. */
export function duplicateSlide(source: PptxSourceModel, partPath: PartPath): PptxSourceModel {
  // Asked before the copy is made, so that a path outside the deck fails at once.
  requireEntry(source, partPath)
  return listNewSlide(source, copyPart(source.packageGraph, partPath), partPath)
}

/** Takes a new part into the deck, behind one of its slides. Null stands for the last one, if there is any. */
export function listNewSlide(
  source: PptxSourceModel,
  { graph, partPath }: AddedPart,
  after: PartPath | null
): PptxSourceModel {
  const { partPath: presentationPath, slideIds } = source.presentation
  // With slides 256, 257 and 258, null gives 258. In an empty deck it stays null, and the slide
  // becomes the first.
  const afterId = after === null ? (slideIds.at(-1) ?? null) : requireEntry(source, after).numericId
  // The link comes before the list entry, which refers to its id. The edit below has to start from
  // the linked graph, or the link would be lost.
  const linked = linkParts(graph, presentationPath, RELATIONSHIP_TYPES.slide, partPath)
  const { relationshipId } = linked
  const entry = { relationshipId, numericId: nextSlideNumericId(source) }
  return withPackage(
    source,
    changePartXml(linked.graph, presentationPath, (root) => listSlide(root, entry, afterId))
  )
}

/** With its places in sections and shows, and all links to it. What belonged to it alone goes by itself. */
export function deleteSlide(source: PptxSourceModel, partPath: PartPath): PptxSourceModel {
  const entry = requireEntry(source, partPath)
  if (source.presentation.slidePartPaths.length === 1) {
    throw new Error("a presentation keeps its last slide")
  }
  const { relationships } = source.packageGraph
  const { partPath: presentationPath } = source.presentation
  const notesPath = resolveSingleRel(relationships, partPath, RELATIONSHIP_TYPES.notesSlide)
  let graph = changePartXml(source.packageGraph, presentationPath, (root) =>
    unlistSlide(root, entry)
  )
  for (const { sourcePartPath } of relationships) {
    // The presentation has been dealt with above, and the slide and its notes go away themselves.
    if ([presentationPath, partPath, notesPath].includes(sourcePartPath)) continue
    const ids = slideLinks(graph, sourcePartPath, partPath)
    // Parts without such a link are not touched.
    if (ids.size > 0) {
      graph = changePartXml(graph, sourcePartPath, (root) => removeLinks(root, ids))
    }
  }
  return withPackage(source, graph)
}

/** `toIndex` is the slide's place afterwards. */
export function reorderSlide(
  source: PptxSourceModel,
  partPath: PartPath,
  toIndex: number
): PptxSourceModel {
  const { numericId } = requireEntry(source, partPath)
  const others = source.presentation.slideIds.filter((id) => id !== numericId)
  // The length of the others is still allowed: it is the last place. NaN and fractions fail the
  // first test.
  if (!Number.isInteger(toIndex) || toIndex < 0 || toIndex > others.length) {
    throw new Error(`slide move target index '${toIndex}' is out of range`)
  }
  if (source.presentation.slideIds[toIndex] === numericId) return source
  // Counted without the slide itself. Moving 256 to index 1 in 256, 257, 258 leaves 257 and 258,
  // so it goes behind 257. Index 0 finds nothing before it and gives null, which means first.
  const after = others[toIndex - 1] ?? null
  const { packageGraph, presentation } = source
  return withPackage(
    source,
    changePartXml(packageGraph, presentation.partPath, (root) =>
      moveListedSlide(root, numericId, after)
    )
  )
}

function requireEntry(
  { presentation, packageGraph }: PptxSourceModel,
  partPath: PartPath
): SlideEntry {
  // Ids and paths run in parallel. An unknown path has index -1, which yields undefined and ends
  // in the error below.
  const numericId = presentation.slideIds[presentation.slidePartPaths.indexOf(partPath)]
  const [relationshipId] = slideLinks(packageGraph, presentation.partPath, partPath)
  if (numericId === undefined || relationshipId === undefined) {
    throw new Error(`'${partPath}' is no slide of the presentation`)
  }
  return { numericId, relationshipId }
}

/** The ids of links from one part to a slide. */
const slideLinks = (graph: PackageGraph, from: PartPath, slide: PartPath): ReadonlySet<string> =>
  new Set(
    relationshipsOf(graph.relationships, from)
      .filter(
        (link) =>
          isRelationshipOfType(link, RELATIONSHIP_TYPES.slide) &&
          resolveInternalRelationshipTarget(from, link) === slide
      )
      .map(({ id }) => id)
  )

/**
 * Goes down through all levels. Only the link element is taken out, so the text or shape that
 * carried it stays.
 */
function removeLinks(element: EditableElement, ids: ReadonlySet<string>): void {
  for (const child of element.elements) {
    const isLink = /^hlink(?:Click|MouseOver|Hover)$/.test(child.local)
    if (isLink && ids.has(namedLink(child) ?? "")) child.remove()
    else removeLinks(child, ids)
  }
}
