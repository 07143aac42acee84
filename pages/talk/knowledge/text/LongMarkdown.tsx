import { useEffect, useMemo, useState } from "react"
import type { Root } from "#engines/markdown/index.ts"
import { WendleMarkdownAstView, type MarkdownComponents } from "../../../parts/markdown/index.ts"

/** Drawing so many takes less than 50 ms. */
const blocksInAStep = 20

export interface LongMarkdownProps {
  readonly root: Root
  /** Keep the same object. */
  readonly components: MarkdownComponents
  /** After each step. */
  readonly onDrawn?: (() => void) | undefined
}

/** Draws a tree of any length in steps: between them the page answers, and the first ones can be read. */
export function LongMarkdown({ root, components, onDrawn }: LongMarkdownProps) {
  const [count, setCount] = useState(blocksInAStep)
  const { length } = root.children
  useEffect(() => {
    onDrawn?.()
    if (count >= length) return undefined
    const timer = setTimeout(() => setCount(count + blocksInAStep))
    return () => clearTimeout(timer)
  }, [count, length, onDrawn])
  const shown = useMemo(
    () => (count < length ? { ...root, children: root.children.slice(0, count) } : root),
    [root, count, length]
  )
  return <WendleMarkdownAstView root={shown} components={components} />
}
