/*
 * Builds the content of a tooltip as DOM elements, and apart from that the options that style its
 * box and place it beside a point. The side comes from a shared cursor if there is one, otherwise
 * from the half of the chart in which the point lies.
 */
import type { ChartTheme } from "./chartTheme.ts"
import type { SynchronizedTooltipCursor } from "./timeCursor.ts"

export interface ChartTooltipItem {
  readonly label: string
  readonly value: string
  /** Of the shape that it is about. */
  readonly color?: string | undefined
}

interface ChartTooltipContent {
  readonly title?: string | undefined
  /** Where all items are about one shape. */
  readonly titleColor?: string | undefined
  readonly description?: string | undefined
  readonly items: readonly ChartTooltipItem[]
}

/** As elements: texts of a chart come from outside. */
export function createChartTooltipDom({
  title,
  titleColor,
  description,
  items
}: ChartTooltipContent): HTMLElement {
  const box = make("div", "display:grid;gap:2px")
  // An empty title or description is left out like a missing one, so it leaves no gap in the grid.
  if (title) box.append(makeRow(titleColor, make("span", "font-weight:640", title)))
  if (description) box.append(make("div", "", description))
  for (const { color, label, value } of items) {
    const text = make("span", "max-width:220px;overflow:hidden;text-overflow:ellipsis", label)
    // The automatic margin pushes the value to the far end of its row, whatever the length of the
    // label.
    const number = make("span", "margin-inline-start:auto;font-weight:640", value)
    box.append(makeRow(color, text, number))
  }
  return box
}

function makeRow(color: string | undefined, ...texts: readonly HTMLElement[]): HTMLElement {
  const row = make("div", "display:flex;align-items:center;gap:6px")
  const swatch = `width:8px;height:8px;border-radius:2px;background:${color}`
  // Only undefined drops the swatch; the text then starts at the edge of the row.
  row.append(...(color === undefined ? [] : [make("span", swatch)]), ...texts)
  return row
}

function make(tag: string, style: string, text?: string): HTMLElement {
  const element = document.createElement(tag)
  element.style.cssText = style
  // Set as text content, markup in a name shows as plain characters and is not parsed.
  if (text !== undefined) element.textContent = text
  return element
}

/** What the tooltips of all charts have in common. */
export function makeTooltipOption(
  theme: ChartTheme,
  getCursor?: () => SynchronizedTooltipCursor | undefined
) {
  return {
    confine: true,
    transitionDuration: 0,
    backgroundColor: theme.ground,
    borderColor: theme.border,
    borderWidth: 1,
    padding: [6, 10],
    textStyle: { color: theme.text, fontSize: 12 },
    position(
      point: readonly [number, number],
      _params: unknown,
      _element: unknown,
      _rect: unknown,
      { contentSize, viewSize }: { readonly contentSize: number[]; readonly viewSize: number[] }
    ): [number, number] {
      const [width = 0, height = 0] = contentSize
      const [viewWidth = 0, viewHeight = 0] = viewSize
      // The cursor is asked at each placement, so a later change of side counts without new
      // options.
      const isRight =
        (getCursor?.()?.side ?? (point[0] < viewWidth / 2 ? "right" : "left")) === "right"
      // In a view 400 wide, a box of 120 at point 100 opens right, at 114; at point 300 it opens
      // left, at 166.
      const x = isRight ? point[0] + 14 : point[0] - width - 14
      // The lower bound is applied last: a box larger than the view starts at 0 and runs over the
      // far edge.
      return [
        Math.max(0, Math.min(viewWidth - width, x)),
        Math.max(0, Math.min(viewHeight - height, point[1] - height / 2))
      ]
    }
  }
}
