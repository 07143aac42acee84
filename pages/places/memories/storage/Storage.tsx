import { useLayoutEffect, useRef, useState } from "react"
import { parsePercentage } from "./parsePercentage.ts"

/** In pixels. */
const BLOCK_SIZE = 10
const GAP = 4

export interface StorageProps {
  /** The part that is used, from 0 to 1. */
  readonly used: number
  readonly label: string
  /** Says how much that is. */
  readonly text: string
}

/** Fills with what is stored: as many blocks as there is room for. */
export function Storage({ used, label, text }: StorageProps) {
  const container = useRef<HTMLDivElement>(null)
  const [blockCount, setBlockCount] = useState(1)
  useLayoutEffect(() => {
    const element = container.current!
    const measure = (): void => setBlockCount(countBlocks(element.clientWidth))
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  const fraction = parsePercentage(used)
  // A block that is begun counts: little is not nothing.
  const filledCount = Math.ceil(fraction * blockCount)
  return (
    <div
      ref={container}
      role="meter"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={1}
      aria-valuenow={fraction}
      aria-valuetext={text}
      className="flex w-full overflow-hidden text-brand"
      style={{ gap: GAP }}
    >
      {Array.from({ length: blockCount }, (_, index) => (
        <span
          // A block is its place.
          key={index}
          className="shrink-0 rounded-xs bg-current"
          style={{ width: BLOCK_SIZE, height: BLOCK_SIZE, opacity: index < filledCount ? 1 : 0.1 }}
        />
      ))}
    </div>
  )
}

const countBlocks = (width: number): number => Math.max(1, Math.floor(width / (BLOCK_SIZE + GAP)))
