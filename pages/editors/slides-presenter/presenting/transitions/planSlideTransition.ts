/*
 * Turns a transition and the wish for less motion into a duration and the tracks to animate. No
 * transition, a duration of 0 and reduced motion all end in the same empty plan, so callers need
 * no case of their own for them.
 */
import type { SlideTransition } from "#engines/presentation/index.ts"
import type { Track } from "./Track.ts"
import { transitionTracks } from "./transitionTracks.ts"

export interface TransitionPlan {
  readonly durationMs: number
  readonly tracks: readonly Track[]
}

/** More than a screen without a graphics card draws of a mask. */
const MASK_FRAMES_PER_SECOND = 30

/** 0 for slides that are simply there. */
export function transitionPlaybackDurationMs(transition: SlideTransition | null): number {
  if (!transition || transition.kind === "none") return 0
  return transition.kind === "cut" && !transition.throughBlack ? 0 : transition.durationMs
}

export function planSlideTransition(
  transition: SlideTransition | null,
  {
    aspectRatio = 1,
    reducedMotion
  }: { readonly aspectRatio?: number; readonly reducedMotion: boolean }
): TransitionPlan {
  const durationMs = transitionPlaybackDurationMs(transition)
  if (!transition || durationMs === 0 || reducedMotion) return { durationMs: 0, tracks: [] }
  // 700 ms gives 21 pictures. At least 1 is kept because progress is later worked out by dividing
  // by this count.
  const maskFrames = Math.max(1, Math.ceil((durationMs * MASK_FRAMES_PER_SECOND) / 1000))
  const options = { aspectRatio, maskFrames, random: Math.random }
  return { durationMs, tracks: transitionTracks(transition, options) }
}
