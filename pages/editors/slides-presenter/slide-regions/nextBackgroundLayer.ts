interface Layer {
  readonly elementId: string
}

interface BackgroundSelection<Background extends Layer> {
  /** What fills the slide, from the bottom to the top. */
  readonly backgrounds: readonly Background[]
  readonly isSlideBackgroundSelected: boolean
  readonly selectedElements: readonly Layer[]
}

/** What the next click on a slide's background means: one layer further down. Null once there is none. */
export function nextBackgroundLayer<Background extends Layer>({
  backgrounds,
  isSlideBackgroundSelected,
  selectedElements
}: BackgroundSelection<Background>): Background | "slide" | null {
  if (isSlideBackgroundSelected) return null
  const layers = backgrounds.toReversed()
  const [selected, ...others] = selectedElements
  const isOne = selected !== undefined && others.length === 0
  const place = isOne ? layers.findIndex(({ elementId }) => elementId === selected.elementId) : -1
  return layers[place + 1] ?? "slide"
}
