import type { SivoKeybindingBoundary, SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"

/** Keys that a region takes for itself while `when` says so, whatever commands have them. */
export interface BoundaryReservation {
  readonly binding: SivoKeyCombo
  readonly when: () => boolean
}

export interface BoundaryMark {
  readonly boundary: SivoKeybindingBoundary
  readonly reservedWhen: readonly BoundaryReservation[]
}

export interface FocusedBoundary extends BoundaryMark {
  readonly element: Element
}

/** The page's regions with keys of their own, by the elements that they are. */
export const boundaryMarks = new Map<Element, BoundaryMark>()

/** The regions around an element, the innermost first. */
export function findSivoFocusedKeybindingBoundaries(
  element: Element | null | undefined
): readonly FocusedBoundary[] {
  const focused: FocusedBoundary[] = []
  for (let current = element; current; current = current.parentElement) {
    const mark = boundaryMarks.get(current)
    if (mark) focused.push({ ...mark, element: current })
  }
  return focused
}
