/*
 * Enters its element in the shared boundaryMarks map for as long as it is mounted, so that the
 * walk from the focused element up through its parents finds the region and its reservations.
 */
import { Slot } from "radix-ui"
import { useCallback, type HTMLAttributes } from "react"
import type { SivoKeybindingBoundary as BoundaryDefinition } from "#shared/desktop/keybindings/index.ts"
import { boundaryMarks, type BoundaryReservation } from "./dispatch/boundaryMarks.ts"

export interface SivoKeybindingBoundaryProps extends HTMLAttributes<HTMLElement> {
  readonly boundary: BoundaryDefinition
  /** Marks the only child instead of an element of its own. */
  readonly asChild?: boolean
  readonly reservedWhen?: readonly BoundaryReservation[]
}

/**
 * One shared array: a fresh default on each render would change the callback's dependencies, and
 * React would take the mark off and set it again.
 */
const nothingReserved: readonly BoundaryReservation[] = []

/** A region of the page with keys of its own. */
export function SivoKeybindingBoundary({
  boundary,
  asChild = false,
  reservedWhen = nothingReserved,
  ...elementProps
}: SivoKeybindingBoundaryProps) {
  const mark = useCallback(
    (element: HTMLElement | null) => {
      if (!element) return undefined
      boundaryMarks.set(element, { boundary, reservedWhen })
      return () => void boundaryMarks.delete(element)
    },
    [boundary, reservedWhen]
  )
  return asChild ? <Slot.Root {...elementProps} ref={mark} /> : <div {...elementProps} ref={mark} />
}
