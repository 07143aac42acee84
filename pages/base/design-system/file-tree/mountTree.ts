import type { FileTree } from "@pierre/trees"

export interface TreeWatchers {
  /** Rows are drawn again, or show another file. */
  readonly onRows: () => void
  readonly onResize: () => void
}

/** Draws a tree into its box. The returned function takes it out again. */
export function mountTree(
  model: FileTree,
  box: HTMLElement,
  { onRows, onResize }: TreeWatchers
): () => void {
  model.render({ containerWrapper: box })
  const container = model.getFileTreeContainer()!
  const rows = new MutationObserver(onRows)
  rows.observe(container.shadowRoot!, {
    childList: true,
    characterData: true,
    subtree: true,
    attributeFilter: ["data-item-path", "data-item-git-status"]
  })
  const sizes = new ResizeObserver(onResize)
  sizes.observe(box)
  return () => {
    rows.disconnect()
    sizes.disconnect()
    model.unmount()
    // Beneath a view that waits, effects end and begin again: the tree then draws another one.
    container.remove()
  }
}
