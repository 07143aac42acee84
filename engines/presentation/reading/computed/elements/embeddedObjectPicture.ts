/*
 * Finds the picture that stands for an embedded object in a graphic frame which was kept raw. One
 * way builds an image node from a picture inside the frame. The other takes the shape id that the
 * object names, looks it up in the VML drawing related to the part, and resolves the link found
 * there against that drawing.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  getNamespacedAttr,
  localName,
  type PartPath,
  type RawXmlNode,
  withoutUndefined,
  xmlNodeOf
} from "../../../../office-files/index.ts"
import type { PptxSourceModel } from "../../deck/PptxSourceModel.ts"
import type { ComputedRelationship } from "../../inherited/ComputeContext.ts"
import { createPartReader, tryParseXml } from "../../inherited/readPart.ts"
import {
  findComputedRelationship,
  findRelatedPart
} from "../../inherited/relationships/resolveComputedRelationships.ts"
import { createSidecarIdFactory } from "../../origin/rawSidecars.ts"
import { parseTransform } from "../../paint/parseTransform.ts"
import { identityOf, parseImage } from "../../shapes/parseNodes.ts"
import type { SourceImage, SourceRawNode } from "../../shapes/ShapeNode.ts"

/** A sheet or formula of another program brings a picture of itself, which is all that anyone sees of it. */
export function embeddedObjectPicture(
  { raw, handle, placeholder }: SourceRawNode,
  partPath: PartPath
): SourceImage | undefined {
  if (localName(raw.node.name) !== "graphicFrame") return undefined
  const picture = findDescendant(raw.node, "pic")
  // Either a picture or an object is enough; a frame with neither is left to others.
  if (!picture && !findDescendant(raw.node, "oleObj")) return undefined
  // A copy without the "graphic" child, so that only the frame's own properties and transform are
  // converted, not the embedded content.
  const frame = xmlNodeOf({ ...raw.node, children: (raw.node.children ?? []).filter(isNoContent) })
  const place = {
    partPath,
    nextId: createSidecarIdFactory(raw.id),
    orderingSlot: handle?.orderingSlot ?? 0
  }
  // The picture's transform is set apart, since it only serves when the frame has none. An object
  // without a picture still gives an image, with just the identity and place of its frame.
  const { transform, ...image } = picture
    ? parseImage(xmlNodeOf(picture), undefined, place)
    : ({ kind: "image" } as SourceImage)
  // The frame's identity is spread after the picture's, so it wins where both have a field.
  return withoutUndefined({
    ...image,
    ...identityOf(getChild(frame, "nvGraphicFramePr"), place),
    transform: parseTransform(frame) ?? transform,
    placeholder
  })
}

/** Decks of 2007 keep that picture in a drawing of an older kind, beside the slide. */
export function legacyObjectPicture(
  source: PptxSourceModel,
  { raw }: SourceRawNode,
  partPath: PartPath
): ComputedRelationship | undefined {
  const shapeId = findDescendant(raw.node, "oleObj")?.attributes?.["spid"]
  const drawing = findRelatedPart(source, partPath, "vmlDrawing")
  const id = readLegacyPictures(source, drawing)?.get(shapeId)
  // The id only has meaning among the drawing's own links, so it is resolved against the drawing
  // and not against the slide.
  return drawing === undefined || id === undefined
    ? undefined
    : findComputedRelationship(source, drawing, "image", id)
}

/** From the ids of shapes to those of the links to their pictures. */
const readLegacyPictures = createPartReader((text) => {
  const shapes = getChildArray(getChild(tryParseXml(text)?.plain, "xml"), "shape")
  // Where two shapes have the same id, the later one wins.
  return new Map(
    shapes.map((shape) => [
      getAttr(shape, "id"),
      getNamespacedAttr(getChild(shape, "imagedata"), "relid")
    ])
  )
})

const isNoContent = ({ name }: RawXmlNode): boolean => localName(name) !== "graphic"

/**
 * Searches depth first in document order and returns the first match. The node it starts from
 * isn't tested itself.
 */
function findDescendant(node: RawXmlNode, name: string): RawXmlNode | undefined {
  for (const child of node.children ?? []) {
    const found = localName(child.name) === name ? child : findDescendant(child, name)
    if (found) return found
  }
  return undefined
}
