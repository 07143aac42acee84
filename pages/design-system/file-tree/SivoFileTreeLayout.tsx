/*
 * Lays a file tree beside an optional preview and lets the user move the edge between them by
 * pointer or arrow keys. Widths are kept in rem but measured in pixels: `measure` fills
 * `dimensions`, and `resizeTo` needs them to clamp a wish and report it. `drag` and `step` both
 * end there. A width passed in wins over the component's own state, so a parent that passes one
 * has to take up the reported changes, or the edge stays where it is.
 */
import {
  useLayoutEffect,
  useRef,
  useState,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode
} from "react"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/** In percent of the layout. */
const INITIAL_TREE_SIZE = 30
/**
 * In percent, for either pane: the edge can be moved between 15 and 85.
 */
const SMALLEST_PANE = 15
const KEYBOARD_STEP_REM = 1

export interface SivoFileTreeLayoutProps {
  /** The tree, as a rule a `SivoFileTree`. */
  readonly children: ReactNode
  /** What the chosen file looks like. Without it the tree has all the room. */
  readonly preview?: ReactNode
  /** In rem: the tree grows with the user's text. None until it was measured once. */
  readonly treeWidth?: number | undefined
  /**
   * Gets the first width where none was given, once there is a preview and the layout has a size.
   */
  readonly onTreeWidthInitialized?: ((widthRem: number) => void) | undefined
  /**
   * Gets the clamped width, and only when it differs from the present one.
   */
  readonly onTreeWidthChange?: ((widthRem: number) => void) | undefined
  readonly isTreeCollapsed?: boolean | undefined
  readonly className?: string | undefined
}

/** In pixels. */
interface Dimensions {
  /** Of both panes. */
  readonly width: number
  /** One rem. */
  readonly fontSize: number
}

/** A tree of files beside one of them, with an edge between them that can be moved. */
export function SivoFileTreeLayout({
  children,
  preview,
  treeWidth: storedWidth,
  onTreeWidthInitialized,
  onTreeWidthChange,
  isTreeCollapsed = false,
  className
}: SivoFileTreeLayoutProps) {
  const t = useUiTranslations("Ui.components.fileTree")
  const layout = useRef<HTMLDivElement>(null)
  const oneRem = useRef<HTMLDivElement>(null)
  const [dimensions, setDimensions] = useState<Dimensions | null>(null)
  const [ownWidth, setOwnWidth] = useState<number>()
  const treeWidth = storedWidth ?? ownWidth
  const hasPreview = preview !== undefined && preview !== null

  const measure = useSivoStableCallback(() => {
    const element = layout.current
    // The divider is there before what it stands in.
    if (!element) return
    const divider = element.querySelector(":scope > [role=separator]")
    // The divider belongs to neither pane: a layout of 1001px with a divider of 1px has 1000px to
    // share.
    const width = element.clientWidth - (divider?.getBoundingClientRect().width ?? 0)
    const fontSize = oneRem.current!.getBoundingClientRect().width
    // A layout that isn't displayed measures zero. The last good dimensions stay, and nothing is
    // divided by zero.
    if (width <= 0 || fontSize <= 0) return
    setDimensions({ width, fontSize })
    if (!hasPreview || treeWidth !== undefined) return
    // With 1000px to share and 16px to the rem: 1000 * 30 / 100 / 16 = 18.75rem.
    const initialWidth = (width * INITIAL_TREE_SIZE) / 100 / fontSize
    setOwnWidth(initialWidth)
    onTreeWidthInitialized?.(initialWidth)
  })
  useLayoutEffect(() => {
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(layout.current!)
    // A new root font size changes this element even where the layout keeps its width.
    observer.observe(oneRem.current!)
    return () => observer.disconnect()
  }, [measure])
  // The divider comes and goes with the preview and the collapsed state, which need not resize the
  // layout, so its arrival starts a measurement.
  const measureDivider = useSivoStableCallback((divider: HTMLElement | null) => {
    if (divider) measure()
  })

  const resizeTo = (widthRem: number) => {
    if (!dimensions) return
    const whole = dimensions.width / dimensions.fontSize
    const smallest = (whole * SMALLEST_PANE) / 100
    // Of 62.5rem in all, the smallest pane is 9.375rem, so a wish of 60rem becomes 53.125rem.
    const next = Math.min(whole - smallest, Math.max(smallest, widthRem))
    if (next === treeWidth) return
    setOwnWidth(next)
    onTreeWidthChange?.(next)
  }
  const drag = (event: PointerEvent<HTMLDivElement>) => {
    // Capture is taken on pointer down, so it tells a drag from a pointer that merely passes over.
    if (!event.currentTarget.hasPointerCapture(event.pointerId) || !dimensions) return
    const { left, right } = layout.current!.getBoundingClientRect()
    const pixels = isRightToLeft(event.currentTarget) ? right - event.clientX : event.clientX - left
    resizeTo(pixels / dimensions.fontSize)
  }
  const step = (event: KeyboardEvent<HTMLDivElement>) => {
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    event.preventDefault()
    // From right to left the tree lies on the right, so there the left arrow widens it.
    const isWider = (event.key === "ArrowRight") !== isRightToLeft(event.currentTarget)
    resizeTo((treeWidth ?? 0) + (isWider ? KEYBOARD_STEP_REM : -KEYBOARD_STEP_REM))
  }
  const percent =
    dimensions && treeWidth !== undefined
      ? Math.round((treeWidth * dimensions.fontSize * 100) / dimensions.width)
      : INITIAL_TREE_SIZE
  return (
    <div ref={layout} className={cn("relative flex h-full min-h-0", className)}>
      <div ref={oneRem} aria-hidden className="invisible absolute h-0 w-[1rem]" />
      <div
        hidden={isTreeCollapsed}
        style={hasPreview ? { width: treeWidth ? `${treeWidth}rem` : `${INITIAL_TREE_SIZE}%` } : {}}
        // In a window that has become narrow the preview keeps some room.
        className={hasPreview ? "max-w-[85%] min-w-0 shrink-0" : "min-w-0 flex-1"}
      >
        {children}
      </div>
      {hasPreview && !isTreeCollapsed && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a separator with a value
        <div
          ref={measureDivider}
          role="separator"
          tabIndex={0}
          aria-orientation="vertical"
          aria-label={t("resize")}
          aria-valuenow={percent}
          aria-valuemin={SMALLEST_PANE}
          aria-valuemax={100 - SMALLEST_PANE}
          onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
          onPointerMove={drag}
          onKeyDown={step}
          className="relative z-sticky w-px shrink-0 cursor-col-resize touch-none bg-(--border-default) outline-none select-none before:absolute before:inset-y-0 before:-inset-x-1 hover:bg-(--border-control) focus-visible:bg-(--border-focus)"
        />
      )}
      {hasPreview && <div className="min-w-0 flex-1">{preview}</div>}
    </div>
  )
}

const isRightToLeft = (element: Element): boolean => getComputedStyle(element).direction === "rtl"
