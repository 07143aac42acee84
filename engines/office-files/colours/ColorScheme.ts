/*
 * Reads the colour scheme element of a theme into colours by slot. They stay as written: a slot
 * may name another one, and following that is left to `resolveColor`.
 */
import { withoutUndefined } from "../base/withoutUndefined.ts"
import { childrenNamed, elementKeys, getAttr, localName } from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import { parseColorElement } from "./parseColor.ts"
import type { SourceColor } from "./SourceColor.ts"

/** The colours of a theme. */
export interface ColorScheme {
  readonly name?: string
  /** By slot: dk1, lt1, dk2, lt2, accent1 to accent6, hlink, folHlink. */
  readonly colors: Readonly<Record<string, SourceColor>>
}

export function parseColorScheme(scheme: XmlNode | undefined): ColorScheme | undefined {
  if (scheme === undefined) return undefined
  const colors = elementKeys(scheme).flatMap((key) => {
    // The first element of the name decides; without a readable colour in it the slot stays
    // absent.
    const color = parseColorElement(childrenNamed(scheme, key)[0])
    return color ? [[localName(key), color] as const] : []
  })
  return withoutUndefined({ name: getAttr(scheme, "name"), colors: Object.fromEntries(colors) })
}
