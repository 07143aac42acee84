/**
 * Describes how a slide comes in and when the show moves on: a visual effect, told apart by
 * `kind`, joined with its duration and advance settings.
 */
export type SlideTransition = TransitionEffect & {
  readonly durationMs: number
  readonly advanceOnClick: boolean
  /** Present when the slide moves on by itself. */
  readonly advanceAfterMs?: number
}

export type TransitionEffect =
  | { readonly kind: "none" }
  | { readonly kind: "fade"; readonly throughBlack: boolean }
  | { readonly kind: "wipe" | "push"; readonly direction: "l" | "r" | "u" | "d" }
  | {
      readonly kind: "split"
      readonly orientation: "horz" | "vert"
      readonly direction: "in" | "out"
    }
