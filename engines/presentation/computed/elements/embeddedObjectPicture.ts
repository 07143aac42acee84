/*
 * Builds an image node out of an embedded object's frame, so that the object can be treated as a
 * picture. The look comes from the first picture inside, while identity, place and placeholder
 * come from the frame.
 */
import type { PartPath } from "../../package/PackageGraph.ts"
import { parseTransform } from "../../paint/parseTransform.ts"
import { identityOf, parseImage } from "../../source/parseNodes.ts"
import type { RawXmlNode } from "../../source/RawSidecar.ts"
import { createSidecarIdFactory, xmlNodeOf } from "../../source/rawSidecars.ts"
import type { SourceImage, SourceRawNode } from "../../source/ShapeNode.ts"
import { withoutUndefined } from "../../withoutUndefined.ts"
import { getChild, localName } from "../../xml/readXml.ts"

/** A sheet or formula of another program brings a picture of itself, which is all that anyone sees of it. */
export function embeddedObjectPicture(
  { raw, handle, placeholder }: SourceRawNode,
  partPath: PartPath
): SourceImage | undefined {
  if (localName(raw.node.name) !== "graphicFrame") return undefined
  const picture = findDescendant(raw.node, "pic")
  if (!picture) return undefined
  // Only the frame's own properties are needed from here on, so its content is left out before the
  // conversion.
  const frame = xmlNodeOf({ ...raw.node, children: (raw.node.children ?? []).filter(isNoContent) })
  const place = {
    partPath,
    nextId: createSidecarIdFactory(raw.id),
    orderingSlot: handle?.orderingSlot ?? 0
  }
  const { transform, ...image } = parseImage(xmlNodeOf(picture), undefined, place)
  // Later entries win: the frame's identity replaces the picture's. The picture's transform counts
  // only if the frame has none.
  return withoutUndefined({
    ...image,
    ...identityOf(getChild(frame, "nvGraphicFramePr"), place),
    transform: parseTransform(frame) ?? transform,
    placeholder
  })
}

const isNoContent = ({ name }: RawXmlNode): boolean => localName(name) !== "graphic"

function findDescendant(node: RawXmlNode, name: string): RawXmlNode | undefined {
  // Goes depth first, so a picture nested in the first child is found before one that is itself a
  // later child. The node passed in isn't tested.
  for (const child of node.children ?? []) {
    const found = localName(child.name) === name ? child : findDescendant(child, name)
    if (found) return found
  }
  return undefined
}
