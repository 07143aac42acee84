import { type ColorMap, getChild, isElement, type XmlNode } from "../../../office-files/index.ts"

/** Each attribute maps a name to a slot; a name without one stands for itself. */
export function parseColorMap(map: XmlNode | undefined): ColorMap | undefined {
  if (map === undefined) return undefined
  const attributes = isElement(map) ? Object.entries(map) : []
  return Object.fromEntries(
    attributes.flatMap(([key, slot]) =>
      key.startsWith("@_") && !key.includes(":") && key !== "@_xmlns"
        ? [[key.slice(2), slot as string]]
        : []
    )
  )
}

/** Nothing for an override that keeps the master's map. */
export function parseColorMapOverride(override: XmlNode | undefined): ColorMap | undefined {
  return parseColorMap(getChild(override, "overrideClrMapping"))
}
