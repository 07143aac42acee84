import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"

// Lengths are in slide units, angles in degrees, clockwise on the screen.

export type LineEnds = NonNullable<ElementState["lineEnds"]>
export type LineConnections = NonNullable<ElementState["lineConnections"]>
export type LineEnd = keyof LineEnds

/** -1 is the left or top side of a box, 1 the right or bottom one, 0 the middle between them. */
export interface HandleAnchor {
  readonly horizontal: -1 | 0 | 1
  readonly vertical: -1 | 0 | 1
}

/** What was grabbed. */
export type Handle =
  | { readonly kind: "move" }
  | { readonly kind: "rotate" }
  | { readonly kind: "lineEnd"; readonly end: LineEnd }
  /** Of an arrow that belongs to a diagram: it goes from box to box, and nowhere else. */
  | { readonly kind: "diagramEnd"; readonly end: LineEnd }
  | ({ readonly kind: "resize" } & HandleAnchor)

/** Where an element lies, or would lie. */
export interface Placement {
  readonly bounds: SlideBounds
  readonly rotation: number
  /** Only lines have them. An end that is glued to nothing has no connection. */
  readonly lineEnds?: LineEnds
  readonly lineConnections?: LineConnections
}

/** One drag, from the press on. */
export interface Gesture {
  /** The grabbed element … */
  readonly elementId: string
  /** … and all that go with it, itself included. */
  readonly elementIds: readonly string[]
  readonly handle: Handle
  readonly initial: Placement
  readonly initialPointer: SlidePoint
  readonly hasMoved: boolean
}

export interface Modifiers {
  /** Lines of the slide and of other elements pull. */
  readonly snap: boolean
  /** Held straight: turned in steps, moved along one axis, sized in proportion. */
  readonly constrain: boolean
}

/** How far the pointer has gone. */
export type Delta = SlidePoint

export const FREE_LINE: LineConnections = {}
