const SHADOW_OFFSET = 10
const SHADOW_BLUR = 8
const SHADOW_SPREAD = -8

/** The shadow over the side where a table goes on out of sight. It grows with what is hidden there. */
export function getShadowRight({
  element,
  color,
  isRightToLeft = false
}: {
  readonly element: Pick<HTMLElement, "clientWidth" | "scrollLeft" | "scrollWidth">
  readonly color: string
  /** The table begins on the right, so it goes on at the left. */
  readonly isRightToLeft?: boolean
}): string {
  const { scrollLeft, scrollWidth, clientWidth } = element
  const hidden = scrollWidth - Math.abs(scrollLeft) - clientWidth
  if (hidden <= 0) return ""
  const offset = Math.min(SHADOW_OFFSET, hidden)
  return `inset ${color} ${isRightToLeft ? offset : -offset}px 0 ${SHADOW_BLUR}px ${SHADOW_SPREAD}px`
}
