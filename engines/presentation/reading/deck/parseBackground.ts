/*
 * Reads a background element as a fill of its own, as a reference into the theme's fills, or else
 * as the raw element. Properties take precedence: where they are present, a reference isn't looked
 * at.
 */
import {
  getChild,
  numericAttr,
  parseColorElement,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { sidecarOf } from "../origin/rawSidecars.ts"
import { parseFill } from "../paint/parseFill.ts"
import type { Background } from "./Background.ts"

/** What can't be modelled is kept whole. */
export function parseBackground(
  background: XmlNode | undefined,
  nextId: SidecarIdFactory
): Background | undefined {
  // An element without content arrives as "" and counts as no background.
  if (background === undefined || background === "") return undefined
  const properties = getChild(background, "bgPr")
  if (properties !== undefined) {
    const fill = parseFill(properties, nextId)
    if (fill) return { kind: "fill", fill }
  } else {
    const reference = getChild(background, "bgRef")
    const color = parseColorElement(reference)
    // A reference needs a colour to be modelled, but not an index.
    if (color) return { kind: "styleReference", index: numericAttr(reference, "idx") ?? 0, color }
  }
  return { kind: "raw", raw: sidecarOf("p:bg", background, nextId) }
}
