/*
 * Plans a transition, starts one animation per track and returns a single handle over them all. A
 * track's `layer` picks its element out of the remaining properties, so `incoming` and `outgoing`
 * must keep the names that the tracks use.
 */
import type { SlideTransition } from "#engines/presentation/index.ts"
import { createPlaybackHandle, type PlaybackHandle } from "./createPlaybackHandle.ts"
import { planSlideTransition } from "./planSlideTransition.ts"

export interface PlayedTransition {
  readonly transition: SlideTransition | null
  readonly incoming: Element
  readonly outgoing: Element
  readonly aspectRatio?: number
  readonly reducedMotion?: boolean
}

export function playSlideTransition({
  transition,
  aspectRatio = 1,
  reducedMotion = false,
  ...layers
}: PlayedTransition): PlaybackHandle {
  const { durationMs, tracks } = planSlideTransition(transition, { aspectRatio, reducedMotion })
  const animations = tracks.map(({ layer, keyframes, easing }) =>
    layers[layer].animate(keyframes, { duration: durationMs, easing, fill: "both" })
  )
  return createPlaybackHandle(animations, durationMs)
}
