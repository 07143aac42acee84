export type TextDirection = "ltr" | "rtl"

const KEY_STEPS: Readonly<Record<string, -1 | 1>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1
}

function stepOf(key: string, direction: TextDirection): number | undefined {
  const step = KEY_STEPS[key]
  const isAcross = key === "ArrowLeft" || key === "ArrowRight"
  return step !== undefined && isAcross && direction === "rtl" ? -step : step
}

/** The number that a slide gets when it is moved by a key. Null at the ends and for other keys. */
export function computeKeyboardMove(
  slideNumber: number,
  key: string,
  slideCount: number,
  direction: TextDirection
): number | null {
  const step = stepOf(key, direction)
  if (step === undefined) return null
  const next = slideNumber + step
  return next >= 1 && next <= slideCount ? next : null
}

/** Where a key leads from a slide. At the ends that may be beyond them. */
export function targetIndex(
  key: string,
  activeIndex: number,
  slideCount: number,
  direction: TextDirection
): number | undefined {
  if (slideCount === 0) return undefined
  if (key === "Home") return 0
  if (key === "End") return slideCount - 1
  const step = stepOf(key, direction)
  return step === undefined ? undefined : activeIndex + step
}
