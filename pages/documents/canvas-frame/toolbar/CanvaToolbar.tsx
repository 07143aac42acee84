/*
 * Lays out a row of actions within its own width and moves what does not fit into a menu at the
 * end. Each new look of the items is first rendered into an invisible probe, whose widths a layout
 * effect reads and stores together with that look. A ResizeObserver supplies the width of the bar,
 * and chooseToolbarLayout turns both into visible and labelled ids during render. A resize
 * therefore only repeats the arithmetic, while a changed id, label or showLabel brings the probe
 * back.
 */
import { useLayoutEffect, useRef, useState } from "react"
import {
  cn,
  IconDots,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { CanvaToolbarItem } from "./CanvaToolbarItem.ts"
import { CanvaToolbarItemRenderer } from "./CanvaToolbarItemRenderer.tsx"
import {
  calculateTotalWidth,
  chooseToolbarLayout,
  type ToolbarMeasurements
} from "./toolbarWidths.ts"

/**
 * Serves both as the CSS gap and as the spacing in the sums, which would be wrong if the two
 * differed.
 */
const ITEM_SPACING_PX = 4
/**
 * Only marks the button in the probe: measure finds it by its place at the end.
 */
const MORE_ID = "more"

export interface CanvaToolbarProps {
  readonly items: readonly CanvaToolbarItem[]
  /** What the bar is for. */
  readonly label: string
  readonly className?: string | undefined
}

/** Actions beside each other, as many as there is room for. The others stand in a menu at the end. */
export function CanvaToolbar({ items, label, className }: CanvaToolbarProps) {
  const t = useTranslations("Chat.canvas.frame")
  const bar = useRef<HTMLDivElement>(null)
  const probe = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  // A string, so that a new array with equal items compares as the same. Icons, handlers and
  // isDisabled are left out, so a change to them does not start a new measurement.
  const looks = JSON.stringify(items.map(({ id, label, showLabel }) => [id, label, showLabel]))
  const [measured, setMeasured] = useState<{
    readonly looks: string
    readonly measurements: ToolbarMeasurements
  } | null>(null)
  // When the items change, the old measurements fail this in the same render and are not applied
  // to the new items.
  const isMeasured = measured?.looks === looks

  useLayoutEffect(() => {
    if (!bar.current) return undefined
    // The content rectangle excludes padding, which fits the toolbarPadding of 0 that measure
    // reports.
    const follow = new ResizeObserver(([entry]) => setWidth(entry?.contentRect.width ?? 0))
    follow.observe(bar.current)
    return () => follow.disconnect()
  }, [])
  // Once for each set of items: a bar that measures itself at each resize would jump.
  useLayoutEffect(() => {
    // The update makes isMeasured true in the next render, so the effect does not measure again
    // and the probe goes away.
    if (probe.current && !isMeasured) setMeasured({ looks, measurements: measure(probe.current) })
  }, [looks, isMeasured])

  const { visibleIds, labelledIds } = isMeasured
    ? chooseToolbarLayout(width, items, measured.measurements)
    : { visibleIds: [], labelledIds: [] }
  // Whatever stands beside the bar gives way to its icons, down to less than half of the place.
  const minWidth =
    isMeasured &&
    `min(60%, ${calculateTotalWidth(
      items.map(({ id }) => id),
      true,
      items,
      measured.measurements
    )}px)`
  // Before measuring this holds every item, so the menu below also waits for isMeasured.
  const hidden = items.filter(({ id }) => !visibleIds.includes(id))
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-label={label}
      className={cn("relative flex flex-1 items-center justify-end", className)}
      style={{ gap: ITEM_SPACING_PX, ...(minWidth && { minWidth }) }}
    >
      {!isMeasured && (
        <div ref={probe} inert className="invisible absolute flex">
          {items.flatMap((item) => [
            <CanvaToolbarItemRenderer key={`${item.id} label`} item={item} />,
            <CanvaToolbarItemRenderer key={item.id} item={item} isCompact />
          ])}
          <SivoButton
            mode="icon-only"
            variant="ghost"
            size="sm"
            icon={IconDots}
            data-item={MORE_ID}
          />
        </div>
      )}
      {items
        .filter(({ id }) => visibleIds.includes(id))
        .map((item) => (
          <CanvaToolbarItemRenderer
            key={item.id}
            item={item}
            isCompact={!labelledIds.includes(item.id)}
          />
        ))}
      {isMeasured && hidden.length > 0 && (
        <SivoDropdownMenu>
          <SivoDropdownMenuTrigger asChild>
            <SivoButton
              mode="icon-only"
              variant="ghost"
              size="sm"
              icon={IconDots}
              aria-label={t("more")}
              className="shrink-0"
            />
          </SivoDropdownMenuTrigger>
          <SivoDropdownMenuContent align="end">
            {hidden.map((item) => (
              <CanvaToolbarItemRenderer key={item.id} item={item} isInOverflow />
            ))}
          </SivoDropdownMenuContent>
        </SivoDropdownMenu>
      )}
    </div>
  )
}

/** The probe has each item twice, with its label and without, and the menu's button last. */
function measure(probe: HTMLElement): ToolbarMeasurements {
  // Relies on each rendered item being one direct child of the probe. Two items a and b give the
  // ids a, a, b, b, more: the last is cut off, and the even places 0 and 2 each pair their own
  // width with that of the compact copy after it.
  const widths = Array.from(probe.children, (element) => element.getBoundingClientRect().width)
  const ids = Array.from(probe.children, (element) => element.getAttribute("data-item") ?? "")
  const items = new Map(
    ids.slice(0, -1).flatMap((id, index) => {
      if (index % 2 === 1) return []
      return [[id, { withLabelWidth: widths[index], iconOnlyWidth: widths[index + 1] ?? 0 }]]
    })
  )
  return {
    items,
    toolbarPadding: 0,
    overflowMenuWidth: widths.at(-1) ?? 0,
    itemSpacing: ITEM_SPACING_PX
  }
}
