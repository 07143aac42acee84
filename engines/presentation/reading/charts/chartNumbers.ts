import { getAttr, getChild, type XmlNode } from "../../../office-files/index.ts"

// Charts write most of what they say as `<c:gapWidth val="150"/>`.

export function childVal(node: XmlNode | undefined, name: string): string | undefined {
  return getAttr(getChild(node, name), "val")
}

/** Strict files write "150%" for 150. What is no finite number counts as absent. */
export function childNumber(node: XmlNode | undefined, name: string): number | undefined {
  return toNumber(childVal(node, name)?.replace(/%$/, ""))
}

export function toNumber(text: string | undefined): number | undefined {
  if (text === undefined || text.trim() === "") return undefined
  const number = Number(text)
  return Number.isFinite(number) ? number : undefined
}

export function toUnsignedInteger(text: string | undefined): number | undefined {
  if (text === undefined || !/^\d+$/.test(text)) return undefined
  const number = Number(text)
  return Number.isSafeInteger(number) ? number : undefined
}

/** An XML boolean. An element that is there without a value says yes, a missing one nothing. */
export function childFlag(node: XmlNode | undefined, name: string): boolean | undefined {
  const child = getChild(node, name)
  if (child === undefined) return undefined
  return toFlag(getAttr(child, "val") ?? "1")
}

export function toFlag(text: string | undefined): boolean {
  return text === "1" || text === "true"
}
