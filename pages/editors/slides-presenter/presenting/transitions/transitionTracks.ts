/*
 * Translates each kind of transition into keyframes for the incoming slide, the outgoing one or
 * both. Tiled kinds and openings are handled first, as a series of still pictures whose number the
 * caller sets; the rest mostly move or fade between two keyframes that the browser blends. A
 * random transition draws a concrete kind and goes through the same function again. Kinds without
 * a case give no tracks.
 */
import type { SlideTransition } from "#engines/presentation/index.ts"
import { BLACK, fadeThroughBlackTracks } from "./fadeThroughBlackTracks.ts"
import { splitKeyframes, wipeKeyframes } from "./gradientMasks.ts"
import { isOpening, openingMask } from "./openings.ts"
import { clipPathOf, isTiled, tilesOf } from "./tiles.ts"
import { EASE_IN_OUT, LINEAR, type Track } from "./Track.ts"

interface TrackOptions {
  readonly aspectRatio: number
  /** How many pictures a mask has that changes in steps. */
  readonly maskFrames: number
  readonly random: () => number
}

export function transitionTracks(
  transition: SlideTransition,
  options: TrackOptions
): readonly Track[] {
  const { aspectRatio, maskFrames, random } = options
  if (isTiled(transition)) {
    const tiles = tilesOf(transition, aspectRatio, random)
    // `tiles` is made once and asked for every picture, so random tiles keep their order for the
    // whole transition.
    const clips = stepped(maskFrames, (progress) => ({ clipPath: clipPathOf(tiles(progress)) }))
    // Between neighbours hairlines would stay.
    return [incoming([...clips.slice(0, -1), { clipPath: "none" }])]
  }
  if (isOpening(transition)) {
    // Closing, the old slide lies on top and shrinks.
    return transition.kind === "zoom" && transition.direction === "in"
      ? [
          outgoing(
            stepped(maskFrames, (progress) => ({
              ...openingMask(transition, 1 - progress),
              zIndex: 2
            }))
          )
        ]
      : [incoming(stepped(maskFrames, (progress) => openingMask(transition, progress)))]
  }
  switch (transition.kind) {
    case "fade":
      return transition.throughBlack
        ? fadeThroughBlackTracks()
        : [incoming([{ opacity: 0 }, { opacity: 1 }], EASE_IN_OUT)]
    // Plays only through black, since a plain cut has a duration of 0 and is planned without
    // tracks. The old slide is held black throughout, while "step-end" keeps the new one invisible
    // until the very end.
    case "cut":
      return [
        outgoing([{ filter: BLACK }, { filter: BLACK }]),
        incoming([{ opacity: 0 }, { opacity: 1 }], "step-end")
      ]
    case "wipe":
      return [incoming(wipeKeyframes(transition.direction))]
    case "split":
      return [incoming(splitKeyframes(transition.orientation, transition.direction))]
    // Both slides travel the same way: for "l" the new one goes from 100% to 0% while the old one
    // goes from 0% to -100%.
    case "push":
      return [
        incoming([offSlide(transition.direction, -1), IN_PLACE], EASE_IN_OUT),
        outgoing([IN_PLACE, offSlide(transition.direction, 1)], EASE_IN_OUT)
      ]
    case "cover":
      return [incoming([offSlide(transition.direction, -1), IN_PLACE], EASE_IN_OUT)]
    case "pull":
      // The old slide uncovers the new one, so it has to lie on top. Both keyframes carry the
      // `zIndex`, which keeps it at 2 all the way.
      return [
        outgoing(
          [
            { ...IN_PLACE, zIndex: 2 },
            { ...offSlide(transition.direction, 1), zIndex: 2 }
          ],
          EASE_IN_OUT
        )
      ]
    case "newsflash":
      return [
        incoming(
          [{ transform: "rotate(-720deg) scale(0)" }, { transform: "rotate(0deg) scale(1)" }],
          EASE_IN_OUT
        )
      ]
    case "random":
      // The drawn fields replace the kind while the duration stays. This ends after one round,
      // because no surprise is itself random.
      return transitionTracks({ ...transition, ...drawOne(random) }, options)
    default:
      return []
  }
}

const SURPRISES = [
  { kind: "fade", throughBlack: false },
  { kind: "wipe", direction: "r" },
  { kind: "push", direction: "l" },
  { kind: "split", orientation: "vert", direction: "out" },
  { kind: "circle" },
  { kind: "dissolve" }
] as const

/**
 * Expects a number from 0 up to but not including 1: 0.5 gives index 3, the split.
 */
const drawOne = (random: () => number) => SURPRISES[Math.floor(random() * SURPRISES.length)]!

const incoming = (keyframes: Keyframe[], easing = LINEAR): Track => ({
  layer: "incoming",
  keyframes,
  easing
})
const outgoing = (keyframes: Keyframe[], easing = LINEAR): Track => ({
  layer: "outgoing",
  keyframes,
  easing
})

const IN_PLACE = { transform: "translate(0%, 0%)" }

/** Where a slide is that has gone to a side; with -1 where one comes from that goes there. */
function offSlide(direction: string, sign: 1 | -1): Keyframe {
  // Letters combine, so "lu" leads to -100% on both axes. A sign of -1 mirrors that to the
  // opposite corner.
  const x = direction.includes("l") ? -100 : direction.includes("r") ? 100 : 0
  const y = direction.includes("u") ? -100 : direction.includes("d") ? 100 : 0
  return { transform: `translate(${x * sign}%, ${y * sign}%)` }
}

/**
 * A count of 21 makes 22 keyframes, from progress 0 to exactly 1. The easing on each one holds its
 * picture until the next, so the browser never blends two masks. The count must be above 0.
 */
const stepped = (count: number, frame: (progress: number) => Keyframe): Keyframe[] =>
  Array.from({ length: count + 1 }, (_, index) => ({
    ...frame(index / count),
    easing: "step-end"
  }))
