/** In window coordinates. */
export interface Point {
  readonly x: number
  readonly y: number
}

export const middleOf = (element: Element): Point => {
  const { left, top } = element.getBoundingClientRect()
  return { x: left + element.clientWidth / 2, y: top + element.clientHeight / 2 }
}

/** Keeps a point of what is shown where it is, while `resize` lays it out anew at once. */
export function keepAnchor(pane: Element, shown: Element, anchor: Point, resize: () => void): void {
  const before = shown.getBoundingClientRect()
  const across = before.width === 0 ? 0 : (anchor.x - before.left) / before.width
  const down = before.height === 0 ? 0 : (anchor.y - before.top) / before.height
  resize()
  const after = shown.getBoundingClientRect()
  pane.scrollBy({
    left: after.left + across * after.width - anchor.x,
    top: after.top + down * after.height - anchor.y,
    behavior: "instant"
  })
}
