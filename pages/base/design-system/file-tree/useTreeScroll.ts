import type { FileTree } from "@pierre/trees"
import { useEffect, useLayoutEffect, useState } from "react"
import { createScrollPosition, type ScrollPosition } from "../kit/scrollPosition.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import { viewportOf } from "./treeViewport.ts"

const atStart: ScrollPosition = { top: 0, left: 0 }

/** Scrolls a tree to where its owner says, if that says so, and tells where the user goes. */
export function useTreeScroll(
  model: FileTree,
  wanted: ScrollPosition | undefined,
  onChange: ((position: ScrollPosition) => void) | undefined
): void {
  const { top, left } = wanted ?? atStart
  const isControlled = wanted !== undefined
  const [scroll] = useState(() => createScrollPosition({ top, left }))
  useLayoutEffect(() => {
    const viewport = viewportOf(model)
    if (!isControlled || !viewport) return
    scroll.set({ top, left })
    scroll.restore(viewport)
  }, [model, scroll, isControlled, top, left])
  const readScroll = useSivoStableCallback(() => {
    const viewport = viewportOf(model)
    const position = viewport && scroll.readChange(viewport)
    if (position) onChange?.(position)
  })
  useEffect(() => {
    // Scroll events stay in the tree, and do not rise.
    const viewport = viewportOf(model)
    viewport?.addEventListener("scroll", readScroll, { passive: true })
    return () => viewport?.removeEventListener("scroll", readScroll)
  }, [model, readScroll])
}
