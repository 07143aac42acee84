/*
 * Adds a slide layout to a master, either a new one with only a title or a copy of one that
 * exists. Both ways first make the part in a new package graph and then hand it to `listLayout`,
 * which links the master to it and enters it in the master's list of layouts. The deck passed
 * along stays the one from before, so its ids and links don't include the addition yet.
 */
import {
  changePartXml,
  type ChildOrder,
  EditableElement,
  ensureChildInOrder,
  escapeAttribute,
  isRelationshipOfType,
  type PartPath,
  relationshipsOf,
  RELATIONSHIP_TYPES,
  resolveInternalRelationshipTarget,
  siblingName
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { findByPartPath } from "../reading/inherited/findByPartPath.ts"
import { setLink } from "../writing/setLink.ts"
import { type AddedPart, addXmlPart, NAMESPACES, TREE_PROPERTIES } from "./addXmlPart.ts"
import { linkParts, nextLayoutNumericIds, withPackage } from "./changeDeck.ts"
import { copyPart } from "./copyPart.ts"
import { placeholderXml } from "./placeholders.ts"
import { namedLink } from "./slideList.ts"

/** One more for a master's slides, with a title alone. */
export function addSlideLayout(
  source: PptxSourceModel,
  masterPartPath: PartPath,
  name: string
): PptxSourceModel {
  const title = placeholderXml("", { id: "2", label: "Title", type: "title" })
  const layout = addXmlPart(
    source.packageGraph,
    "slideLayout",
    `<p:sldLayout ${NAMESPACES} preserve="1" userDrawn="1"><p:cSld name="${escapeAttribute(name)}"><p:spTree>${TREE_PROPERTIES}${title}</p:spTree></p:cSld><p:clrMapOvr><a:masterClrMapping/></p:clrMapOvr></p:sldLayout>`
  )
  const { slideMaster } = RELATIONSHIP_TYPES
  // This is the link from the layout to its master. The one in the other direction is made in
  // `listLayout`.
  const { graph } = linkParts(layout.graph, layout.partPath, slideMaster, masterPartPath)
  return listLayout(source, { graph, partPath: layout.partPath }, masterPartPath)
}

/** A copy right behind the layout. */
export function cloneSlideLayout(source: PptxSourceModel, partPath: PartPath): PptxSourceModel {
  const layout = findByPartPath(source.slideLayouts, partPath)
  if (!layout) throw new Error(`'${partPath}' is no layout of the presentation`)
  return listLayout(
    source,
    copyPart(source.packageGraph, partPath),
    layout.masterPartPath,
    partPath
  )
}

/**
 * The list has to stand before these siblings when it is created, as the order of a master's
 * children is fixed.
 */
const IN_MASTER: ChildOrder = ["sldLayoutIdLst", "transition", "timing", "hf", "txStyles", "extLst"]

function listLayout(
  source: PptxSourceModel,
  added: AddedPart,
  masterPartPath: PartPath,
  after?: PartPath
): PptxSourceModel {
  if (!findByPartPath(source.slideMasters, masterPartPath)) {
    throw new Error(`'${masterPartPath}' is no master of the presentation`)
  }
  // Read from the deck before the addition, so the new layout isn't among them and can't be
  // entered twice.
  const known = relationshipsOf(source.packageGraph.relationships, masterPartPath).filter((link) =>
    isRelationshipOfType(link, RELATIONSHIP_TYPES.slideLayout)
  )
  const { slideLayout } = RELATIONSHIP_TYPES
  const { graph, relationshipId } = linkParts(
    added.graph,
    masterPartPath,
    slideLayout,
    added.partPath
  )
  // One id is for the new layout, the others for known ones in case the list has to be built. With
  // three known layouts four are asked for, and three stay unused if there is a list.
  const [id, ...others] = nextLayoutNumericIds(source, known.length + 1)
  const before = known.find(
    (link) => resolveInternalRelationshipTarget(masterPartPath, link) === after
  )
  return withPackage(
    source,
    changePartXml(graph, masterPartPath, (root) => {
      // Has to be asked before the next line, which creates a missing list.
      const hasList = root.child("sldLayoutIdLst") !== undefined
      const list = ensureChildInOrder(root, siblingName(root, "sldLayoutIdLst"), IN_MASTER)
      const add = (link: string, numericId: number, next: EditableElement | null = null): void => {
        const entry = EditableElement.create(siblingName(root, "sldLayoutId"), {
          id: `${numericId}`
        })
        list.insert(entry, next)
        setLink(entry, "id", link)
      }
      // Without a list a master has all that it links to.
      if (!hasList) known.forEach((link, place) => add(link.id, others[place]!))
      // Read after the known layouts were filled in, so that the copied one is found even if there
      // was no list.
      const entries = list.elements
      const place = entries.findIndex((entry) => namedLink(entry) === before?.id)
      // In a list A, B, C a copy of B finds place 1 and goes before C. Behind the last entry there
      // is `undefined`, which the default turns into `null`, and the copy is appended, as a layout
      // without a predecessor is.
      add(relationshipId, id!, before ? entries[place + 1] : null)
    })
  )
}
