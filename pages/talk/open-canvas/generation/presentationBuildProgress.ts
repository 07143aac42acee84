/** How far the assistant has come with a presentation. */
export interface PresentationBuildProgress {
  readonly stage: "plan" | "write" | "build" | "review" | "deliver"
  readonly isRevising: boolean
  /**
   * Null is a value of its own in the comparison below: going from null to 12 makes the reports
   * differ.
   */
  readonly slideCount: number | null
  readonly currentSlide: number | null
  readonly deckPath: string
  readonly deckVersion: number
  /** Numbers of slides. */
  readonly reviewedSlides: readonly number[]
  /**
   * Order counts for both lists when reports are compared, since they are joined to text: [1, 2]
   * differs from [2, 1].
   */
  readonly warnedSlides: readonly number[]
  /**
   * Absent and false are equal below.
   */
  readonly isReconnecting?: boolean | undefined
}

/** Null before anything is known. */
export function isSamePresentationBuildProgress(
  a: PresentationBuildProgress | null,
  b: PresentationBuildProgress | null
): boolean {
  // Reached with a null on either side, this is true only if both are null. After it, both are
  // objects.
  if (!a || !b) return a === b
  return (
    a.stage === b.stage &&
    a.isRevising === b.isRevising &&
    a.slideCount === b.slideCount &&
    a.currentSlide === b.currentSlide &&
    a.deckPath === b.deckPath &&
    a.deckVersion === b.deckVersion &&
    a.reviewedSlides.join() === b.reviewedSlides.join() &&
    a.warnedSlides.join() === b.warnedSlides.join() &&
    (a.isReconnecting ?? false) === (b.isReconnecting ?? false)
  )
}
