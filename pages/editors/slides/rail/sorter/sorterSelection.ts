/** Which slides are chosen, and where a range begins. */
export interface SorterSelection {
  /**
   * Stays put while ranges grow or shrink.
   */
  readonly anchorId: string | null
  readonly ids: ReadonlySet<string>
}

export const onlySlide = (slideId: string): SorterSelection => ({
  anchorId: slideId,
  ids: new Set([slideId])
})

/** After a press on a slide. Something is always chosen. */
export function selectSlides(
  selection: SorterSelection,
  slideIds: readonly string[],
  slideId: string,
  { isRange, isToggle }: { readonly isRange: boolean; readonly isToggle: boolean }
): SorterSelection {
  const { anchorId, ids } = selection
  // A range replaces the former choice. If the anchor was deleted, the press counts as an ordinary
  // one.
  if (isRange && anchorId !== null && slideIds.includes(anchorId)) {
    return { anchorId, ids: new Set(slideRange(slideIds, anchorId, slideId)) }
  }
  if (!isToggle) return onlySlide(slideId)
  const toggled = new Set(ids)
  if (!toggled.delete(slideId)) toggled.add(slideId)
  // Taking away the last chosen slide gives back the old set, so the choice never gets empty.
  return { anchorId: slideId, ids: toggled.size > 0 ? toggled : ids }
}

function slideRange(slideIds: readonly string[], fromId: string, toId: string): readonly string[] {
  // Sorted, so that a range also runs backwards: from d to b gives 1 and 3, hence b, c and d.
  const [first = 0, last = 0] = [slideIds.indexOf(fromId), slideIds.indexOf(toId)].toSorted(
    (one, other) => one - other
  )
  return slideIds.slice(first, last + 1)
}
