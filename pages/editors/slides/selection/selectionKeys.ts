import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** In slide units: one press can be seen on a small slide, too. */
const NUDGE = 10
const FINE_NUDGE = 1

const ARROWS: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1]
}

/** How far an arrow key moves what is selected; null for other keys. */
export function nudgeOf(key: string, isFine: boolean): readonly [x: number, y: number] | null {
  const step = isFine ? FINE_NUDGE : NUDGE
  const [x, y] = ARROWS[key] ?? []
  return x === undefined || y === undefined ? null : [x * step, y * step]
}

/** The one behind or before what is selected, on its level. Undefined at the end, where Tab leaves the slide. */
export function neighbourOf(
  { elements }: SlideState,
  selected: readonly ElementState[],
  step: -1 | 1
): ElementState | undefined {
  const from = step === 1 ? selected.at(-1) : selected[0]
  const level = elements.filter(
    ({ groupId, bounds }) => groupId === (from?.groupId ?? null) && bounds !== null
  )
  return from ? level[level.indexOf(from) + step] : level.at(step === 1 ? 0 : -1)
}
