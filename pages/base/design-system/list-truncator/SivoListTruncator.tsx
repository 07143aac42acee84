import { Children, useLayoutEffect, useRef, useState, type ReactNode } from "react"
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { observeListTruncatorResize } from "./observeListTruncatorResize.ts"
import { computeVisibleCount } from "./visibleCount.ts"

export interface SivoListTruncatorProps {
  /** How many lines the list may take. */
  readonly lines?: number | undefined
  /** Draws the item that stands for the hidden ones. */
  readonly renderOverflow?: ((hiddenCount: number) => ReactNode) | undefined
  /** May set another gap. */
  readonly className?: string | undefined
  /** The items. */
  readonly children?: ReactNode
}

/** As many items as fit, and behind them how many are left. */
export function SivoListTruncator({
  lines = 1,
  renderOverflow = drawCount,
  className,
  children
}: SivoListTruncatorProps) {
  const items = Children.toArray(children)
  const listRef = useRef<HTMLUListElement>(null)
  const [visibleCount, setVisibleCount] = useState(items.length)

  const measure = useSivoStableCallback(() =>
    setVisibleCount(measureVisibleCount(listRef.current!, lines))
  )
  // Every rendering may bring other items, or a count of another width.
  useLayoutEffect(measure)
  useLayoutEffect(() => observeListTruncatorResize(listRef.current!, measure), [measure])

  // What is hidden stays in the list, out of its flow, so that it can be measured at any time.
  const hidden = "invisible absolute"
  const hiddenCount = Math.max(0, items.length - visibleCount)
  return (
    <ul ref={listRef} className={cn("relative flex flex-wrap gap-1.5 overflow-x-clip", className)}>
      {items.map((item, index) => (
        <li
          key={(item as { readonly key?: string }).key ?? index}
          className={cn("max-w-full shrink-0", index >= visibleCount && hidden)}
        >
          {item}
        </li>
      ))}
      <li className={cn("shrink-0", hiddenCount === 0 && hidden)}>{renderOverflow(hiddenCount)}</li>
    </ul>
  )
}

function drawCount(hiddenCount: number): ReactNode {
  return <SivoBadge dir="ltr">+{hiddenCount}</SivoBadge>
}

function measureVisibleCount(list: HTMLUListElement, lines: number): number {
  const widths = Array.from(list.children, (item) => item.getBoundingClientRect().width)
  return computeVisibleCount({
    itemWidths: widths.slice(0, -1),
    overflowWidth: widths.at(-1) ?? 0,
    gap: Number.parseFloat(getComputedStyle(list).columnGap) || 0,
    containerWidth: list.getBoundingClientRect().width,
    lines
  })
}
