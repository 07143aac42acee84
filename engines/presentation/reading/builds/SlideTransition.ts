export type SlideTransition = TransitionEffect & {
  readonly durationMs: number
  readonly advanceOnClick: boolean
  /** Present when the slide moves on by itself. */
  readonly advanceAfterMs?: number
}

/** Directions and orientations are written as in the files: "lu" goes to the left and up. */
export type TransitionEffect =
  | {
      readonly kind:
        | "none"
        | "circle"
        | "diamond"
        | "dissolve"
        | "newsflash"
        | "plus"
        | "random"
        | "wedge"
    }
  | { readonly kind: "cut" | "fade"; readonly throughBlack: boolean }
  | { readonly kind: "wipe" | "push"; readonly direction: Side }
  | { readonly kind: "cover" | "pull"; readonly direction: Side | Corner }
  | { readonly kind: "strips"; readonly direction: Corner }
  | {
      readonly kind: "blinds" | "checker" | "comb" | "randomBar"
      readonly orientation: Orientation
    }
  | {
      readonly kind: "split"
      readonly orientation: Orientation
      readonly direction: "in" | "out"
    }
  | { readonly kind: "wheel"; readonly spokes: number }
  | { readonly kind: "zoom"; readonly direction: "in" | "out" }

type Side = "l" | "r" | "u" | "d"
type Corner = "lu" | "ru" | "ld" | "rd"
type Orientation = "horz" | "vert"
