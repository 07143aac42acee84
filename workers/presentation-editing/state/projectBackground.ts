import type { ComputedView } from "#engines/presentation/index.ts"
import type { SlideBackground } from "#shared/records/presentations/PresentationState.ts"

type Background = ComputedView["slides"][number]["background"]

/** Of pictures that a page can show whole, for somebody to choose the part to see. */
const SHOWN_TYPES = /^image\/(?:png|jpe?g|gif|bmp|webp|svg\+xml)$/

/** What a slide is drawn on. */
export function projectBackground(background: Background): SlideBackground {
  const fill = background && "fill" in background ? background.fill : undefined
  if (!fill) return { kind: "color", color: "FFFFFF" }
  if (fill.kind === "solid" && fill.color) return { kind: "color", color: fill.color.hex.slice(1) }
  const isShown = fill.kind === "image" && SHOWN_TYPES.test(fill.media?.contentType ?? "")
  if (!isShown || fill.tile) return { kind: "other" }
  const { crop = {}, stretch } = fill
  const across = shownShare(crop.left, crop.right, stretch?.left, stretch?.right)
  const down = shownShare(crop.top, crop.bottom, stretch?.top, stretch?.bottom)
  return {
    kind: "image",
    crop: { left: across.before, top: down.before, right: across.behind, bottom: down.behind }
  }
}

/**
 * Which share of a picture is cut off at two sides. A file may cut the picture, in thousandths of a percent, or let
 * the rest of it reach beyond the slide, by shares of that.
 */
function shownShare(cutBefore = 0, cutBehind = 0, insetBefore = 0, insetBehind = 0) {
  const [before, behind] = [cutBefore / 100_000, cutBehind / 100_000]
  const perSlide = (1 - before - behind) / (1 - insetBefore - insetBehind)
  return { before: before - insetBefore * perSlide, behind: behind - insetBehind * perSlide }
}
