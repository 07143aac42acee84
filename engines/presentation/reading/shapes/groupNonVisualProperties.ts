/*
 * Decides by allow-lists whether the non-visual properties of a group are bare enough to be
 * dropped. Anything unexpected, be it a further child, a repeated one or an attribute not listed,
 * makes the answer false.
 */
import {
  elementKeys,
  getChild,
  getChildArray,
  isElement,
  type XmlNode
} from "../../../office-files/index.ts"

/** Whether a group says nothing about itself but its id and name, so that dissolving it loses nothing. */
export function groupNonVisualPropertiesAreMinimal(nonVisual: XmlNode | undefined): boolean {
  // Missing properties count as not minimal.
  if (nonVisual === undefined) return false
  const names = ["cNvPr", "cNvGrpSpPr", "nvPr"]
  // Three keys in total, with each name present exactly once, rule out extra and doubled children.
  // These checks must come first, since the assertions after getChild rely on them.
  return (
    elementKeys(nonVisual).length === names.length &&
    names.every((name) => getChildArray(nonVisual, name).length === 1) &&
    xmlNodeAttributesAreAllowed(nonVisual, NONE) &&
    xmlNodeHasOnlyAttributes(getChild(nonVisual, "cNvPr")!, ID_AND_NAME) &&
    xmlNodeHasOnlyAttributes(getChild(nonVisual, "cNvGrpSpPr")!, NONE) &&
    xmlNodeHasOnlyAttributes(getChild(nonVisual, "nvPr")!, NONE)
  )
}

const NONE: ReadonlySet<string> = new Set()
const ID_AND_NAME: ReadonlySet<string> = new Set(["id", "name"])

/** Neither children, nor text, nor other attributes. Namespace declarations are free. */
export function xmlNodeHasOnlyAttributes(node: XmlNode, allowed: ReadonlySet<string>): boolean {
  // A node that is not an element is itself the text.
  const text = isElement(node) ? node["#text"] : node
  return (
    elementKeys(node).length === 0 &&
    (typeof text !== "string" || text.trim() === "") &&
    xmlNodeAttributesAreAllowed(node, allowed)
  )
}

export function xmlNodeAttributesAreAllowed(node: XmlNode, allowed: ReadonlySet<string>): boolean {
  return (
    !isElement(node) ||
    Object.keys(node)
      .filter((key) => key.startsWith("@_"))
      .every((key) => /^@_xmlns(:|$)/.test(key) || allowed.has(key.slice(2)))
  )
}
