import { useEffect, useState, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import {
  TASK_LOADER_ANIMATIONS,
  type TaskLoaderRect,
  type TaskLoaderVariant
} from "./taskLoaderAnimations.ts"
import "./taskLoader.css"

const FADE_MS = 500

export interface SivoTaskLoaderProps {
  readonly variant: TaskLoaderVariant
  /** Width and height in pixels. */
  readonly iconSize?: number | undefined
  readonly className?: string | undefined
}

/** Moves while a task goes on, beside the text that says what goes on. */
export function SivoTaskLoader({ variant, iconSize = 16, className }: SivoTaskLoaderProps) {
  const [{ shown, exiting }, setLayers] = useState<{
    readonly shown: TaskLoaderVariant
    readonly exiting: TaskLoaderVariant | null
  }>({ shown: variant, exiting: null })
  if (shown !== variant) setLayers({ shown: variant, exiting: shown })
  useEffect(() => {
    if (!exiting) return undefined
    const timer = setTimeout(() => setLayers({ shown, exiting: null }), FADE_MS)
    return () => clearTimeout(timer)
  }, [shown, exiting])

  const layers = exiting ? [exiting, shown] : [shown]
  return (
    <span
      aria-hidden
      className={cn("relative inline-block shrink-0", className)}
      style={{ width: iconSize, height: iconSize }}
    >
      {layers.map((layer) => (
        <span
          key={layer}
          className={cn(
            "absolute inset-0 transition-opacity duration-500 starting:opacity-0",
            layer === exiting && "opacity-0"
          )}
        >
          {renderRects(TASK_LOADER_ANIMATIONS[layer], 0)}
        </span>
      ))}
    </span>
  )
}
SivoTaskLoader.displayName = "TaskLoader"

/** Draws the rectangles inside the layers that move them, from the layer at `depth` inwards. */
export function renderRects(rects: readonly TaskLoaderRect[], depth: number): ReactNode {
  // oxlint-disable react/no-array-index-key -- the rectangles of a variant never change
  return groupNeighbours(rects, depth).map(({ className, rects }, index) =>
    className ? (
      <span key={index} className={cn("absolute top-0 left-0 size-full", className)}>
        {renderRects(rects, depth + 1)}
      </span>
    ) : (
      <svg key={index} viewBox="0 0 200 200" className="absolute size-full overflow-visible">
        {rects.map(({ fill, x, y, width, height }, index) => (
          <rect key={index} {...{ fill, x, y, width, height }} />
        ))}
      </svg>
    )
  )
  // oxlint-enable react/no-array-index-key
}

interface RectGroup {
  readonly className: string | undefined
  readonly rects: TaskLoaderRect[]
}

/** Neighbours that move alike share a layer; what does not move stands alone. */
function groupNeighbours(rects: readonly TaskLoaderRect[], depth: number): readonly RectGroup[] {
  const groups: RectGroup[] = []
  for (const rect of rects) {
    const className = rect.boxes[depth]
    const last = groups.at(-1)
    if (className && last?.className === className) last.rects.push(rect)
    else groups.push({ className, rects: [rect] })
  }
  return groups
}
