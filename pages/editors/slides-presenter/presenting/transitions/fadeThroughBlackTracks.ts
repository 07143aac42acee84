/*
 * Describes a fade in which the old slide darkens to black and the new one lightens out of it.
 */
import { EASE_IN_OUT, LINEAR, type Track } from "./Track.ts"

const LIT = "brightness(1)"
export const BLACK = "brightness(0)"
/** Shares of the time: the old slide is black, the new one begins to lighten. */
const BLACK_FROM = 0.45
const LIGHTEN_FROM = 0.55

/**
 * The incoming slide lies on top, so "step-end" keeps it invisible until 0.45; it then appears
 * black over black, and the swap can't be seen.
 */
export const fadeThroughBlackTracks = (): readonly Track[] => [
  {
    layer: "outgoing",
    easing: LINEAR,
    keyframes: [
      { offset: 0, filter: LIT, easing: EASE_IN_OUT },
      { offset: BLACK_FROM, filter: BLACK },
      { offset: 1, filter: BLACK }
    ]
  },
  {
    layer: "incoming",
    easing: LINEAR,
    keyframes: [
      { offset: 0, opacity: 0, filter: BLACK, easing: "step-end" },
      { offset: BLACK_FROM, opacity: 1, filter: BLACK },
      { offset: LIGHTEN_FROM, opacity: 1, filter: BLACK, easing: EASE_IN_OUT },
      { offset: 1, opacity: 1, filter: LIT }
    ]
  }
]
