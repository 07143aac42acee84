/**
 * The width that the view box of a drawing gives it, in pixels, where the drawing has no size of its own: as
 * a picture it would fill any room.
 */
export function svgIntrinsicWidthOf(text: string): number | null {
  const { documentElement: root } = new DOMParser().parseFromString(text, "image/svg+xml")
  const isAbsolute = (attribute: string) => {
    const length = root.getAttribute(attribute)?.trim()
    return length !== undefined && !length.endsWith("%")
  }
  if (isAbsolute("width") || isAbsolute("height")) return null
  const width = Number(
    root
      .getAttribute("viewBox")
      ?.trim()
      .split(/[\s,]+/)[2]
  )
  return width > 0 ? width : null
}
