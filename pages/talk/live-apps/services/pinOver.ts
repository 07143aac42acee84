import { followPlace } from "../../../parts/web-apps/index.ts"

/** Keeps a frame over a place that moves, since a frame that is moved in the page loads again. */
export function pinOver({ style }: HTMLElement, slot: HTMLElement): () => void {
  const stop = followPlace(slot, ({ x, y, width, height }) => {
    style.inset = `${y}px auto auto ${x}px`
    style.width = `${width}px`
    style.height = `${height}px`
  })
  return () => {
    stop()
    for (const property of ["inset", "width", "height"]) style.removeProperty(property)
  }
}
