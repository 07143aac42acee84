/*
 * Fits the names of the series into two rows and gathers the rest in one last entry with their
 * number. Widths are measured once for each list of items or change of the translator, in a layout
 * effect; a ResizeObserver then turns each width of the element into a count, and the render cuts
 * the list there.
 */
import { useLayoutEffect, useRef, useState } from "react"
import { useUiTranslations } from "../../texts/useUiTranslations.ts"
import { CHART_AXIS_LABEL_STYLE, getAxisLabelContext } from "../labels/axisLabels.ts"
import { getVisibleLegendCount, ITEM_GAP_PX } from "./getVisibleLegendCount.ts"

export interface ChartLegendItem {
  readonly name: string
  /** A colour of the style sheet. */
  readonly color: string
}

const maxRows = 2
const swatchRoom = 16
const longestName = 200

/** Names the series. What does not fit is counted at the end. */
export function ChartLegend({ items }: { readonly items: readonly ChartLegendItem[] }) {
  const t = useUiTranslations("Ui.components.chart")
  const list = useRef<HTMLDivElement>(null)
  // All entries show until the observer first reports. A new list keeps the old count until its
  // own observer does.
  const [count, setCount] = useState(items.length)
  useLayoutEffect(() => {
    const element = list.current!
    const context = getAxisLabelContext(element)
    // Without a canvas context each character counts as 7 pixels: a name of 8 takes 56 + 16 = 72.
    // The cap applies before the swatch is added, so no entry counts for more than 216.
    const measure = (text: string) =>
      Math.min(context?.measureText(text).width ?? text.length * 7, longestName) + swatchRoom
    const itemWidths = items.map(({ name }) => measure(name))
    // How many will be hidden is not known yet. The full number is never smaller, so it stands in
    // for it.
    const moreWidth = measure(t("more", { count: items.length }))
    const observer = new ResizeObserver(([entry]) => {
      const { width } = entry!.contentRect
      // With five entries of 100, a last one of 80 and a width of 220, two fit in a row (100 + 12
      // + 100), so the count is 3: three names and the last entry fill both rows.
      setCount(getVisibleLegendCount({ itemWidths, maxRows, moreWidth, width }))
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [items, t])
  const hidden = items.slice(count)
  return (
    <div
      ref={list}
      aria-hidden
      className="flex flex-wrap text-muted"
      style={{ gap: `4px ${ITEM_GAP_PX}px`, fontSize: CHART_AXIS_LABEL_STYLE.fontSize }}
    >
      {items.slice(0, count).map(({ name, color }, index) => (
        // Two may have the same name, and all keep their places.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className="flex min-w-0 items-center gap-1.5">
          <span className="size-2.5 shrink-0 rounded-xs" style={{ backgroundColor: color }} />
          <span className="max-w-46 truncate">{name}</span>
        </div>
      ))}
      {hidden.length > 0 && (
        <div
          className="flex items-center gap-1.5"
          title={hidden.map(({ name }) => name).join(", ")}
        >
          <MoreSwatch colors={hidden.map(({ color }) => color)} />
          {t("more", { count: hidden.length })}
        </div>
      )}
    </div>
  )
}

/** Four small squares for the colours that are left out. */
export function MoreSwatch({ colors }: { readonly colors: readonly string[] }) {
  // The fourth square is muted whatever is hidden, and so are those without a colour: two hidden
  // series give two coloured squares and two muted ones.
  return (
    <span aria-hidden className="grid size-2.5 shrink-0 grid-cols-2 gap-px">
      {[0, 1, 2, 3].map((cell) => (
        <span
          key={cell}
          style={{ backgroundColor: (cell < 3 && colors[cell]) || "var(--text-muted)" }}
        />
      ))}
    </span>
  )
}
