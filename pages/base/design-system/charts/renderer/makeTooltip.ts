import type { ChartTheme } from "./chartTheme.ts"
import type { SynchronizedTooltipCursor } from "./timeCursor.ts"

export interface TooltipLine {
  readonly color: string
  readonly name: string
  readonly value: string
}

export interface TooltipContent {
  readonly title: string
  readonly lines: readonly TooltipLine[]
}

/** As elements: texts of a chart come from outside. */
export function renderTooltip({ title, lines }: TooltipContent): HTMLElement {
  const box = make("div", "display:grid;gap:2px")
  if (title) box.append(make("div", "font-weight:640", title))
  for (const { color, name, value } of lines) {
    const line = make("div", "display:flex;align-items:center;gap:6px")
    const swatch = make("span", `width:8px;height:8px;border-radius:2px;background:${color}`)
    const text = make("span", "max-width:220px;overflow:hidden;text-overflow:ellipsis", name)
    line.append(swatch, text, make("span", "margin-inline-start:auto;font-weight:640", value))
    box.append(line)
  }
  return box
}

function make(tag: string, style: string, text?: string): HTMLElement {
  const element = document.createElement(tag)
  element.style.cssText = style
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
      const isRight =
        (getCursor?.()?.side ?? (point[0] < viewWidth / 2 ? "right" : "left")) === "right"
      const x = isRight ? point[0] + 14 : point[0] - width - 14
      return [
        Math.max(0, Math.min(viewWidth - width, x)),
        Math.max(0, Math.min(viewHeight - height, point[1] - height / 2))
      ]
    }
  }
}
