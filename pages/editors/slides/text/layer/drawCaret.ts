import { resolveCaret, resolveSelection, type TextLayout } from "../../../slides-presenter/index.ts"
import { selectedRange, type TextEditingSession } from "../model/TextEditingSession.ts"

const SVG = "http://www.w3.org/2000/svg"
/** In pixels of the screen, however large the slide is. */
const CARET_WIDTH = 1.5

/**
 * Draws caret and selection into the text itself, so that they lie and turn as it does. Gives the box of the caret
 * on the screen, which is where input methods open their words, and what takes the drawing away.
 */
export function drawCaret(layout: TextLayout, session: TextEditingSession) {
  const { host } = layout
  const group = document.createElementNS(SVG, "g")
  group.setAttribute("pointer-events", "none")
  const range = selectedRange(session)
  for (const { x, y, width, height } of resolveSelection(layout, range.start, range.end)) {
    const box = shape("rect", { x, y, width, height })
    box.style.cssText = "fill: var(--color-accent, #3b82f6); fill-opacity: 0.25"
    group.append(box)
  }
  const caret = resolveCaret(layout, { offset: session.focus, affinity: session.affinity })
  const line =
    caret && shape("line", { x1: caret.x, x2: caret.x, y1: caret.y, y2: caret.y + caret.height })
  if (line && range.start === range.end) {
    line.style.cssText = `stroke: ${inkOf(host)}; stroke-width: ${CARET_WIDTH}px; vector-effect: non-scaling-stroke`
    const blink = shape("animate", {
      dur: "1.06s",
      repeatCount: "indefinite",
      calcMode: "discrete"
    })
    blink.setAttribute("attributeName", "opacity")
    blink.setAttribute("values", "1;0")
    line.append(blink)
  }
  if (line) group.append(line)
  if (range.start !== range.end) line?.setAttribute("opacity", "0")
  host.append(group)
  return { place: line?.getBoundingClientRect() ?? null, remove: () => group.remove() }
}

function shape<Name extends "rect" | "line" | "animate">(
  name: Name,
  attributes: Readonly<Record<string, string | number>>
): SVGElementTagNameMap[Name] {
  const element = document.createElementNS(SVG, name)
  for (const [attribute, value] of Object.entries(attributes)) {
    element.setAttribute(attribute, String(value))
  }
  return element
}

/** A caret has the colour of the letters around it. */
const inkOf = (host: Element): string => {
  const fill = host.querySelector("tspan[data-run]")?.getAttribute("fill")
  return fill?.startsWith("#") ? fill : "#000"
}
