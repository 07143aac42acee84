import { getSafeInlineSvgStyleValue } from "./safeSvgStyles.ts"

/** What elements take over from the one around them. */
const MERMAID_INHERITED_STYLE_ATTRIBUTES = [
  "fill",
  "fill-opacity",
  "stroke",
  "stroke-opacity",
  "stroke-width",
  "stroke-dasharray",
  "stroke-linecap",
  "stroke-linejoin",
  "font-family",
  "font-size",
  "font-style",
  "font-weight",
  "text-anchor",
  "paint-order",
  "direction"
] as const

/** What each has for itself, and its value where nobody has said anything. */
const ownAttributes = {
  opacity: "1",
  "text-decoration-line": "none",
  "dominant-baseline": "auto",
  "clip-path": "none",
  mask: "none"
} as const

/** The same drawing with its styles as plain attributes, computed by the browser for white paper. */
export function inlineSvgStyles(svg: string): string {
  const parsed = new DOMParser().parseFromString(svg, "image/svg+xml").documentElement
  if (parsed.localName !== "svg") throw new Error("The drawing can't be read")
  const host = document.createElement("div")
  host.hidden = true
  host.dataset["theme"] = "light"
  const root = document.importNode(parsed, true)
  host.append(root)
  document.body.append(host)
  try {
    const elements = [root, ...root.querySelectorAll("*")]
    // All are read before the first changes: they take over from each other.
    const attributes = elements.map(readPlainAttributes)
    for (const [index, element] of elements.entries()) {
      element.removeAttribute("style")
      element.removeAttribute("class")
      for (const [name, value] of attributes[index]!) element.setAttribute(name, value)
    }
    for (const sheet of root.querySelectorAll("style")) sheet.remove()
    removeRedundantMermaidSvgStyles(root)
    return new XMLSerializer().serializeToString(root)
  } finally {
    host.remove()
  }
}

function readPlainAttributes(element: Element): Map<string, string> {
  const style = getComputedStyle(element)
  const attributes = new Map<string, string>()
  const add = (name: string, value: string) => {
    const safe = getSafeInlineSvgStyleValue(value)
    if (safe) attributes.set(name, safe)
  }
  for (const name of MERMAID_INHERITED_STYLE_ATTRIBUTES) {
    // In an attribute a length without a unit is one in pixels, and every program knows that.
    add(name, style.getPropertyValue(name).replace(/(\d)px\b/g, "$1"))
  }
  for (const [name, usual] of Object.entries(ownAttributes)) {
    const value = style.getPropertyValue(name)
    if (value !== usual) add(name === "text-decoration-line" ? "text-decoration" : name, value)
  }
  for (const name of ["fill", "stroke"]) {
    const { colour, alpha } = toPlainColour(attributes.get(name) ?? "")
    if (colour) attributes.set(name, colour)
    const opacity = Number(attributes.get(`${name}-opacity`) ?? 1)
    if (alpha < 1) attributes.set(`${name}-opacity`, String(alpha * opacity))
  }
  return attributes
}

/** Browsers write mixed colours in a way that came long after SVG. */
function toPlainColour(value: string): { readonly colour?: string; readonly alpha: number } {
  const [, space, written = ""] = /^(rgba?|color)\(([^()]*)\)$/.exec(value) ?? []
  if (space === undefined || (space === "color" && !written.startsWith("srgb "))) {
    return { alpha: 1 }
  }
  const [red = 0, green = 0, blue = 0, alpha = 1] = (
    written.match(/-?[\d.]+(?:e-?\d+)?/g) ?? []
  ).map(Number)
  const scale = space === "color" ? 255 : 1
  const digits = [red, green, blue].map((part) =>
    Math.round(Math.min(255, Math.max(0, part * scale)))
      .toString(16)
      .padStart(2, "0")
  )
  return { colour: `#${digits.join("")}`, alpha }
}

/** From the last element to the first, so that each is compared with a parent that is still whole. */
function removeRedundantMermaidSvgStyles(root: Element): void {
  for (const element of [root, ...root.querySelectorAll("*")].toReversed()) {
    const parent = element === root ? null : element.parentElement
    for (const name of MERMAID_INHERITED_STYLE_ATTRIBUTES) {
      if (parent && element.getAttribute(name) === parent.getAttribute(name)) {
        element.removeAttribute(name)
      }
    }
    if (element.getAttribute("opacity") === "1") element.removeAttribute("opacity")
  }
}
