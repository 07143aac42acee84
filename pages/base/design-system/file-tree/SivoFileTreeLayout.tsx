import {
  useLayoutEffect,
  useRef,
  useState,
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode
} from "react"
import { cn } from "../kit/cn.ts"
import { runsRightToLeft } from "../kit/runsRightToLeft.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { useUiTranslations } from "../texts/useUiTranslations.ts"

/** In percent of the layout. */
const INITIAL_TREE_SIZE = 30
const SMALLEST_TREE_SIZE = 15
/** The tree may always have so much, in percent. */
const GRANTED_TREE_SIZE = 40
/** With less, lines of text break after a few words. */
const READABLE_PREVIEW_REM = 24
/** With less, there is no room for a tree beside a readable preview. */
const ROOM_FOR_BOTH_REM = 36
const KEYBOARD_STEP_REM = 1

export interface SivoFileTreeLayoutProps {
  /** The tree, as a rule a `SivoFileTree`. */
  readonly children: ReactNode
  /** What the chosen file looks like. Without it the tree has all the room. */
  readonly preview?: ReactNode
  /** In rem: the tree grows with the user's text. None until it was measured once. */
  readonly treeWidth?: number | undefined
  readonly onTreeWidthInitialized?: ((widthRem: number) => void) | undefined
  readonly onTreeWidthChange?: ((widthRem: number) => void) | undefined
  readonly isTreeCollapsed?: boolean | undefined
  /** Told when the layout gets too narrow for a tree beside a readable preview, and when it no longer is. */
  readonly onNarrowChange?: ((isNarrow: boolean) => void) | undefined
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
  onNarrowChange,
  className
}: SivoFileTreeLayoutProps) {
  const t = useUiTranslations("Ui.components.fileTree")
  const layout = useRef<HTMLDivElement>(null)
  const oneRem = useRef<HTMLDivElement>(null)
  const [dimensions, setDimensions] = useState<Dimensions | null>(null)
  const [ownWidth, setOwnWidth] = useState<number>()
  const treeWidth = storedWidth ?? ownWidth
  const wasNarrow = useRef(false)
  const hasPreview = preview !== undefined && preview !== null

  const measure = useSivoStableCallback(() => {
    const element = layout.current
    // The divider is there before what it stands in.
    if (!element) return
    const divider = element.querySelector(":scope > [role=separator]")
    const width = element.clientWidth - (divider?.getBoundingClientRect().width ?? 0)
    const fontSize = oneRem.current!.getBoundingClientRect().width
    if (width <= 0 || fontSize <= 0) return
    setDimensions({ width, fontSize })
    const isNarrow = width / fontSize < ROOM_FOR_BOTH_REM
    if (isNarrow !== wasNarrow.current) {
      wasNarrow.current = isNarrow
      onNarrowChange?.(isNarrow)
    }
    if (!hasPreview || treeWidth !== undefined) return
    const initialWidth = (width * INITIAL_TREE_SIZE) / 100 / fontSize
    setOwnWidth(initialWidth)
    onTreeWidthInitialized?.(initialWidth)
  })
  useLayoutEffect(() => {
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(layout.current!)
    observer.observe(oneRem.current!)
    return () => observer.disconnect()
  }, [measure])
  const measureDivider = useSivoStableCallback((divider: HTMLElement | null) => {
    if (divider) measure()
  })

  const wholeWidth = dimensions ? dimensions.width / dimensions.fontSize : 0
  const largestWidth = Math.max(
    (wholeWidth * GRANTED_TREE_SIZE) / 100,
    wholeWidth - READABLE_PREVIEW_REM
  )
  /** A narrow window shows less of the tree than the user has given it. */
  const shownWidth = Math.min(treeWidth ?? 0, largestWidth)
  const toPercent = (widthRem: number) => Math.round((widthRem * 100) / wholeWidth)

  const resizeTo = (widthRem: number) => {
    if (!dimensions) return
    const smallest = (wholeWidth * SMALLEST_TREE_SIZE) / 100
    const next = Math.min(largestWidth, Math.max(smallest, widthRem))
    if (next === shownWidth) return
    setOwnWidth(next)
    onTreeWidthChange?.(next)
  }
  const drag = (event: PointerEvent<HTMLDivElement>) => {
    if (!event.currentTarget.hasPointerCapture(event.pointerId) || !dimensions) return
    const { left, right } = layout.current!.getBoundingClientRect()
    const pixels = runsRightToLeft(event.currentTarget)
      ? right - event.clientX
      : event.clientX - left
    resizeTo(pixels / dimensions.fontSize)
  }
  const step = (event: KeyboardEvent<HTMLDivElement>) => {
    if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return
    event.preventDefault()
    const isWider = (event.key === "ArrowRight") !== runsRightToLeft(event.currentTarget)
    resizeTo(shownWidth + (isWider ? KEYBOARD_STEP_REM : -KEYBOARD_STEP_REM))
  }
  return (
    <div ref={layout} className={cn("relative flex h-full min-h-0", className)}>
      <div ref={oneRem} aria-hidden className="invisible absolute h-0 w-[1rem]" />
      <div
        hidden={isTreeCollapsed}
        style={
          hasPreview
            ? {
                width: treeWidth ? `${treeWidth}rem` : `${INITIAL_TREE_SIZE}%`,
                maxWidth: `max(${GRANTED_TREE_SIZE}%, 100% - ${READABLE_PREVIEW_REM}rem)`
              }
            : {}
        }
        className={hasPreview ? "min-w-0 shrink-0" : "min-w-0 flex-1"}
      >
        {children}
      </div>
      {hasPreview && !isTreeCollapsed && (
        <div
          ref={measureDivider}
          role="separator"
          tabIndex={0}
          aria-orientation="vertical"
          aria-label={t("resize")}
          aria-valuenow={dimensions ? toPercent(shownWidth) : INITIAL_TREE_SIZE}
          aria-valuemin={SMALLEST_TREE_SIZE}
          aria-valuemax={dimensions ? toPercent(largestWidth) : 100}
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
