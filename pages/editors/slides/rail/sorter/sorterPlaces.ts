import type { TextDirection } from "../railKeys.ts"
import type { SlideDrag } from "../SlideDragArea.tsx"

/** Gaps count from 0, before the first slide, to the number of slides, behind the last. */
export function gapIndexOf(
  { active, over }: SlideDrag,
  slideIds: readonly string[],
  direction: TextDirection
): number | null {
  const dragged = active.rect.current.translated
  const index = over ? slideIds.indexOf(String(over.id)) : -1
  if (!over || !dragged || index === -1) return null
  const isPast = dragged.left + dragged.width / 2 > over.rect.left + over.rect.width / 2
  return isPast === (direction === "ltr") ? index + 1 : index
}

/** The number that the first of the chosen slides gets when all of them go into a gap. */
export function groupDropSlideNumber(
  slideIds: readonly string[],
  selectedIds: ReadonlySet<string>,
  gap: number
): number {
  return slideIds.slice(0, gap).filter((slideId) => !selectedIds.has(slideId)).length + 1
}

/** The same, one slide on or back. Null at the ends. */
export function groupStepSlideNumber(
  slideIds: readonly string[],
  selectedIds: ReadonlySet<string>,
  step: -1 | 1
): number | null {
  const first = slideIds.findIndex((slideId) => selectedIds.has(slideId))
  const last = slideIds.findLastIndex((slideId) => selectedIds.has(slideId))
  if (first === -1) return null
  const gap = step === 1 ? last + 2 : first - 1
  if (gap < 0 || gap > slideIds.length) return null
  return groupDropSlideNumber(slideIds, selectedIds, gap)
}

interface GridPlace {
  readonly columns: number
  readonly count: number
  readonly direction: TextDirection
  readonly index: number
  readonly key: string
}

/** Where a key leads in the grid. */
export function gridTargetIndex({
  columns,
  count,
  direction,
  index,
  key
}: GridPlace): number | undefined {
  if (count === 0) return undefined
  const forwards = direction === "ltr" ? 1 : -1
  const target = {
    ArrowDown: index + columns,
    ArrowUp: index - columns,
    ArrowRight: index + forwards,
    ArrowLeft: index - forwards,
    Home: 0,
    End: count - 1
  }[key]
  return target === undefined ? undefined : Math.max(0, Math.min(target, count - 1))
}
