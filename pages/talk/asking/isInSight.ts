/** Whether the user sees the middle of something: it is on the screen, and nothing stands over it. */
export function isInSight(element: Element | null): boolean {
  if (!element) return false
  const { x, y, width, height } = element.getBoundingClientRect()
  return element.contains(document.elementFromPoint(x + width / 2, y + height / 2))
}
