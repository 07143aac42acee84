import type { FileTree } from "@pierre/trees"

const SCROLL_VIEWPORT = "[data-file-tree-virtualized-scroll=true]"

/** What scrolls in a tree, once that is drawn. */
export const viewportOf = (model: FileTree): HTMLElement | null =>
  model.getFileTreeContainer()?.shadowRoot?.querySelector(SCROLL_VIEWPORT) ?? null

/** Brings the row into sight that a key has led to. */
export function showFocusedRow(model: FileTree, focus: Event): void {
  const [target] = focus.composedPath()
  const focusedPath = model.getFocusedPath()
  const isViewport = target instanceof Element && target.matches(SCROLL_VIEWPORT)
  if (!isViewport || !focusedPath || !target.matches(":focus-visible")) return
  model.scrollToPath(focusedPath, { offset: "nearest", focus: false })
}
