/** How one of the two slides moves while one takes the other's place. The incoming one lies on top. */
export interface Track {
  readonly layer: "incoming" | "outgoing"
  readonly keyframes: Keyframe[]
  readonly easing: string
}

export const LINEAR = "linear"
export const EASE_IN_OUT = "ease-in-out"
