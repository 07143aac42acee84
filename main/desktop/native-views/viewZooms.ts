import type { View } from "#desktop-shell"

type ZoomBy = (steps: number) => void

const zooms = new WeakMap<View, ZoomBy>()

/** Lets the application menu change the size of what a view shows. 0 gives it its own size again. */
export function offerViewZoom(view: View, zoomBy: ZoomBy): void {
  zooms.set(view, zoomBy)
}

/** False where there is no view whose size can change. */
export function zoomView(view: View | null, steps: number): boolean {
  const zoomBy = view && zooms.get(view)
  zoomBy?.(steps)
  return Boolean(zoomBy)
}
