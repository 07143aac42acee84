import { useState } from "react"
import {
  getResolvedIsSidebarCollapsed,
  type FileTreeVisibility
} from "./getResolvedIsSidebarCollapsed.ts"

export interface TreeVisibilityInput {
  readonly fileCount: number
  readonly fileTreeVisibility: FileTreeVisibility
}

/**
 * Whether the tree shows, and where. A tree that can be toggled stands beside the text where there is
 * room for both. Elsewhere it is closed at first, and lies over the text while a file is chosen.
 */
export function useTreeVisibility({ fileCount, fileTreeVisibility }: TreeVisibilityInput) {
  const [isNarrow, setIsNarrow] = useState(false)
  const [isClosedBesideText, setIsClosedBesideText] = useState(false)
  const [isClosedOverText, setIsClosedOverText] = useState(true)
  const isCollapsed = getResolvedIsSidebarCollapsed({
    fileCount,
    fileTreeVisibility,
    toggleableCollapsedState: isNarrow ? isClosedOverText : isClosedBesideText
  })
  return {
    isCollapsed,
    isOverText: isNarrow && fileTreeVisibility === "toggleable",
    toggle: (): void => (isNarrow ? setIsClosedOverText : setIsClosedBesideText)(!isCollapsed),
    showText: (): void => setIsClosedOverText(true),
    changeRoom: (isNarrow: boolean): void => {
      setIsNarrow(isNarrow)
      setIsClosedOverText(true)
    }
  }
}
