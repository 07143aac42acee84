/*
 * Reads the placeholder mark of a drawing, with its attributes as they are written except for the
 * number and the flag.
 */
import {
  getAttr,
  getChild,
  isTrue,
  numericAttr,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { Placeholder } from "./ShapeNode.ts"

/** `properties` is the "nvPr" of a drawing. */
export function parsePlaceholderChild(properties: XmlNode | undefined): Placeholder | undefined {
  const node = getChild(properties, "ph")
  // An empty "ph" still marks a placeholder and gives `{}`; only a missing one gives undefined.
  if (node === undefined) return undefined
  const hasCustomPrompt = getAttr(node, "hasCustomPrompt")
  return withoutUndefined({
    type: getAttr(node, "type"),
    index: numericAttr(node, "idx"),
    orientation: getAttr(node, "orient"),
    size: getAttr(node, "sz"),
    hasCustomPrompt: hasCustomPrompt === undefined ? undefined : isTrue(hasCustomPrompt)
  })
}
