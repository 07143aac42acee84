import { formatNumber as n } from "./formatNumber.ts"

/** How much wider an underlay is than its edge. */
export const underlayWidth = 5

// The sign before a name also ends the declaration before it, so it is only looked at.
const declaration = /(?<=[";]\s*)(stroke|stroke-width|opacity|stroke-opacity)\s*:([^;"]*);/g
const plainWidth = /^([\d.]+)(?:px)?$/

/**
 * An edge once more, wider, to lie beneath it: what the edge crosses keeps a little distance. The colour and
 * the usual width are those of the group around it.
 */
export function renderEdgeUnderlay(
  path: string,
  markers: string,
  style = "",
  isThick = false
): string {
  const values = new Map<string, string>()
  for (const [, name, value] of style.matchAll(declaration)) values.set(name!, value!.trim())
  const stroke = values.get("stroke")
  if (stroke === "none" || stroke === "transparent") return ""
  const width = isThick ? "2.5" : values.get("stroke-width")
  const plain = width === undefined ? undefined : plainWidth.exec(width)?.[1]
  let attribute = ""
  let declarations = ""
  if (plain !== undefined) {
    if (Number(plain) !== 1) attribute = ` stroke-width="${n(Number(plain) + underlayWidth)}"`
  } else if (width !== undefined) {
    declarations = `stroke-width:calc(${width} + ${underlayWidth}px);`
  }
  for (const name of ["opacity", "stroke-opacity"]) {
    const value = values.get(name)
    if (value !== undefined) declarations += `${name}:${value};`
  }
  const content = `<path d="${path}"/>${markers.replaceAll(/ class="[^"]*"/g, "")}`
  if (!attribute && !declarations) return content
  return `<g${attribute}${declarations && ` style="${declarations}"`}>${content}</g>`
}
