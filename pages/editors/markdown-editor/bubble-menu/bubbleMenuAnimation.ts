/**
 * Turns an intensity into the start and end states of a menu's container, items and separators,
 * and can play such a pair on an element through the Web Animations API. All timings come from one
 * table in seconds, and `playEntrance` converts them to milliseconds. Stagger and child delay are
 * only passed on in the container's variants: `playEntrance` takes its delay from its own argument
 * instead.
 */
export type AnimationIntensity = "subtle" | "normal"

interface Timing {
  /** Seconds. */
  readonly duration: number
  readonly stagger: number
  readonly delay: number
}

interface Piece {
  /** Pixels below its place. */
  readonly y: number
  readonly duration: number
}

const ANIMATION_CONFIG: Readonly<
  Record<AnimationIntensity, { container: Timing; item: Piece; separator: Piece }>
> = {
  subtle: {
    container: { duration: 0.1, stagger: 0, delay: 0 },
    item: { y: 2, duration: 0.12 },
    separator: { y: 0, duration: 0.12 }
  },
  normal: {
    container: { duration: 0.14, stagger: 0.015, delay: 0.02 },
    item: { y: 6, duration: 0.2 },
    separator: { y: 3, duration: 0.2 }
  }
}

export const EASE_OUT_EXPO = [0.16, 1, 0.3, 1] as const

export interface AnimationVariants {
  readonly hidden: { readonly opacity: number; readonly scale?: number; readonly y?: number }
  readonly visible: {
    readonly opacity: number
    readonly scale?: number
    readonly y?: number
    readonly transition: {
      readonly duration: number
      readonly ease: "easeOut" | typeof EASE_OUT_EXPO
      readonly staggerChildren?: number
      readonly delayChildren?: number
    }
  }
}

export function getAnimationVariants(
  intensity: AnimationIntensity
): Readonly<Record<"container" | "item" | "separator", AnimationVariants>> {
  const { container, item, separator } = ANIMATION_CONFIG[intensity]
  const { duration, stagger, delay } = container
  return {
    container: {
      hidden: { opacity: 0, scale: 0.95 },
      visible: {
        opacity: 1,
        scale: 1,
        transition: {
          duration,
          ease: "easeOut",
          staggerChildren: stagger,
          delayChildren: delay
        }
      }
    },
    item: rise(item),
    separator: rise(separator)
  }
}

/**
 * With y 6 a piece starts 6 pixels low and transparent, then moves up to 0 as it fades in.
 */
function rise({ y, duration }: Piece): AnimationVariants {
  return {
    hidden: { opacity: 0, y },
    visible: { opacity: 1, y: 0, transition: { duration, ease: EASE_OUT_EXPO } }
  }
}

/** Shows an element by its variants, after a delay in seconds. At once under reduced motion. */
export function playEntrance(
  element: HTMLElement,
  { hidden, visible }: AnimationVariants,
  delay = 0
): () => void {
  // No animation is started, so the element keeps its own style and there is nothing to cancel.
  if (matchMedia("(prefers-reduced-motion: reduce)").matches) return () => {}
  const { duration, ease } = visible.transition
  // The backwards fill holds the hidden frame during the delay. Without it the element would stand
  // there in its own style first, then vanish and enter.
  const animation = element.animate([toFrame(hidden), toFrame(visible)], {
    duration: 1000 * duration,
    delay: 1000 * delay,
    easing: ease === "easeOut" ? "ease-out" : `cubic-bezier(${ease.join(",")})`,
    fill: "backwards"
  })
  return () => animation.cancel()
}

/**
 * Both frames need the same list of transforms, so values left out become no shift and no scaling:
 * y 6 alone gives `translateY(6px) scale(1)`.
 */
function toFrame({ opacity, scale = 1, y = 0 }: AnimationVariants["hidden"]): Keyframe {
  return { opacity, transform: `translateY(${y}px) scale(${scale})` }
}
