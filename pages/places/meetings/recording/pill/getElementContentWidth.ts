/** In pixels, as it is drawn, without padding and borders. */
export function getElementContentWidth(element: Element): number {
  const { paddingLeft, paddingRight, borderLeftWidth, borderRightWidth } = getComputedStyle(element)
  const around = [paddingLeft, paddingRight, borderLeftWidth, borderRightWidth]
  const { width } = element.getBoundingClientRect()
  return Math.max(
    0,
    around.reduce((left, edge) => left - (Number.parseFloat(edge) || 0), width)
  )
}
