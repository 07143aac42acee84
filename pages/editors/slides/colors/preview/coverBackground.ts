import type { Color } from "../hsva.ts"
import type { Undo } from "./overrideAttribute.ts"

/** Paints over the background of a drawn slide. Undefined where it has none. */
export function coverBackground(host: Element, { hex, alpha }: Color): Undo | undefined {
  const background = host.querySelector("[data-background]")
  if (!background) return undefined
  const cover = document.createElementNS(background.namespaceURI, "rect")
  for (const [name, value] of [
    ["fill", `#${hex}`],
    ["fill-opacity", String(alpha)],
    ["width", "100%"],
    ["height", "100%"]
  ] as const) {
    cover.setAttribute(name, value)
  }
  background.after(cover)
  return () => cover.remove()
}
