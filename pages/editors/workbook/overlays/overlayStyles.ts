import type { OverlayLayoutStyle } from "./layoutRegistry.ts"
import type { PlacedRect, Rect } from "./placedRect.ts"
import type { ScaledRect } from "./rangeRectResolver.ts"

const getSafeScale = (scale: number): number => (Number.isFinite(scale) && scale > 0 ? scale : 1)

/** A drawing as large as it is at 100 %, made larger or smaller as a whole. */
const getDrawingElementStyle = ({
  left,
  top,
  width,
  height,
  scaleX,
  scaleY
}: ScaledRect): OverlayLayoutStyle => ({
  left,
  top,
  width: width / getSafeScale(scaleX),
  height: height / getSafeScale(scaleY),
  transform: `scale(${getSafeScale(scaleX)}, ${getSafeScale(scaleY)})`
})

/** A drawing that ends where its pane does. */
export function getGridClippedDrawingStyle({
  clipRect,
  unclippedRect: whole,
  scaleX,
  scaleY
}: PlacedRect<ScaledRect>): OverlayLayoutStyle {
  const insets = [
    (clipRect.top - whole.top) / getSafeScale(scaleY),
    (whole.left + whole.width - clipRect.left - clipRect.width) / getSafeScale(scaleX),
    (whole.top + whole.height - clipRect.top - clipRect.height) / getSafeScale(scaleY),
    (clipRect.left - whole.left) / getSafeScale(scaleX)
  ]
  return {
    ...getDrawingElementStyle(whole),
    clipPath: `inset(${insets.map((inset) => `${inset}px`).join(" ")})`
  }
}

const COMMENT_BUBBLE_WIDTH = 320
const BUBBLE_GAP = 12

/** Above the range, and always within the grid. `containerRect` is in the window's coordinates. */
export function getSpreadsheetCommentBubbleStyle(
  rect: Pick<Rect, "left" | "top">,
  containerRect: Rect
) {
  const least = containerRect.left + BUBBLE_GAP
  const most = containerRect.left + containerRect.width - COMMENT_BUBBLE_WIDTH - BUBBLE_GAP
  return {
    left: Math.max(least, Math.min(containerRect.left + rect.left, most)),
    top: containerRect.top + Math.max(BUBBLE_GAP, rect.top - BUBBLE_GAP),
    transform: "translateY(-100%)",
    width: COMMENT_BUBBLE_WIDTH
  }
}
