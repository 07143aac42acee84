/*
 * Reads from a picture's XML its name, description, turn, flips and crop, and adds the frame of
 * the group it lies in. Optional members are left out rather than set to undefined, while rotation
 * and flips are present for every picture.
 */
import { getAttr, getChild, isTrue, numericAttr, type XmlNode } from "../../office-files/index.ts"
import { type FoundDrawing, nameOf, transformOf } from "./listDrawings.ts"
import type { SpreadsheetImageReference } from "./SpreadsheetDrawings.ts"

/**
 * A rot of 5400000 gives 90 degrees.
 */
const UNITS_PER_DEGREE = 60_000

/** How a picture is named, turned and cut. */
export function readPictureLook({
  node,
  group
}: Pick<FoundDrawing, "node" | "group">): Omit<
  SpreadsheetImageReference,
  "id" | "zIndex" | "anchor" | "imagePartPath"
> {
  const names = nameOf(node)
  const [name, description] = [getAttr(names, "name"), getAttr(names, "descr")]
  const transform = transformOf(node)
  const crop = readCrop(getChild(getChild(node, "blipFill"), "srcRect"))
  return {
    ...(name !== undefined && { name }),
    ...(description !== undefined && { description }),
    rotation: (numericAttr(transform, "rot") ?? 0) / UNITS_PER_DEGREE,
    flipHorizontal: isTrue(getAttr(transform, "flipH")),
    flipVertical: isTrue(getAttr(transform, "flipV")),
    ...(group && { frame: group.frame }),
    ...(crop && { crop })
  }
}

/** Nothing for a picture that is shown whole, or of which nothing would be left. */
function readCrop(rect: XmlNode | undefined): SpreadsheetImageReference["crop"] {
  // Edges are stored in thousandths of a percent, so 25000 becomes 0.25. A missing or negative
  // edge counts as 0.
  const edge = (name: string): number => Math.max(0, (numericAttr(rect, name) ?? 0) / 100_000)
  const crop = { top: edge("t"), right: edge("r"), bottom: edge("b"), left: edge("l") }
  const isCut = crop.top + crop.right + crop.bottom + crop.left > 0
  // Opposite edges must leave something between them: left 0.5 and right 0.5 add up to 1, so no
  // crop is returned.
  return isCut && crop.left + crop.right < 1 && crop.top + crop.bottom < 1 ? crop : undefined
}
