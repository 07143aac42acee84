import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementClipboard } from "#shared/records/presentations/clipboards.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { coveringRegion } from "../../slides-presenter/index.ts"

/** In slide units. */
const STEP = 24

/** How far copies lie from where they were copied: on the slide, and none exactly on what is there. */
export function pasteOffset(
  { elements: copied }: Pick<ElementClipboard, "elements">,
  elements: readonly Pick<ElementState, "bounds">[],
  slide: Pick<SlideState, "width" | "height">
): SlidePoint {
  const box = coveringRegion(copied.map(({ bounds }) => bounds))
  const covered = new Set(
    elements.flatMap(({ bounds: there }) =>
      there
        ? copied.map(({ bounds }) => pointKey({ x: there.x - bounds.x, y: there.y - bounds.y }))
        : []
    )
  )
  const x = onSlide(box.x, box.width, slide.width)
  const y = onSlide(box.y, box.height, slide.height)
  const stepX = towardRoom(x, box.width, slide.width)
  const stepY = towardRoom(y, box.height, slide.height)
  let offset = { x: x - box.x, y: y - box.y }
  while (covered.has(pointKey(offset))) offset = { x: offset.x + stepX, y: offset.y + stepY }
  return offset
}

/** What is larger than the slide begins where it does. */
const onSlide = (position: number, size: number, length: number): number =>
  position < 0 || position + size > length
    ? Math.max(0, Math.min(position, length - size))
    : position

const towardRoom = (position: number, size: number, length: number): number =>
  length - position - size >= position ? STEP : -STEP

/** The file rounds places to less than this. */
const pointKey = ({ x, y }: SlidePoint): string => `${Math.round(x)} ${Math.round(y)}`
