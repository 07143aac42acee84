import type { SlideBuild, SlideTransition } from "#engines/presentation/index.ts"
import { transitionPlaybackDurationMs } from "./transitions/planSlideTransition.ts"

/** Where a show is. */
export interface PresenterState {
  readonly slideIndex: number
  /** The last step whose builds count as played: -1 before those that start with the slide. */
  readonly step: number
  /** The builds of the step after it are playing, or begin once the slide has come. */
  readonly isBuilding: boolean
  /** The slide that leaves, while the shown one comes. */
  readonly transitionFrom?: number
}

export type PresenterCommand =
  | { readonly kind: "next"; readonly trigger: "key" | "click" | "time" }
  | { readonly kind: "previous" }
  | { readonly kind: "goTo"; readonly index: number }
  | { readonly kind: "endTransition" }
  | { readonly kind: "endBuild" }

export interface PresenterContext {
  readonly slides: readonly {
    readonly builds: readonly SlideBuild[]
    readonly transition: SlideTransition | null
  }[]
  readonly reducedMotion: boolean
}

export function present(
  state: PresenterState,
  command: PresenterCommand,
  context: PresenterContext
): PresenterState {
  const { slides, reducedMotion } = context
  switch (command.kind) {
    case "next": {
      // Whoever goes on before something has ended has seen enough of it.
      const settled = settle(state, context)
      const slide = slides[state.slideIndex]!
      const step = nextStep(slide.builds, settled.step)
      if (step !== undefined) {
        return reducedMotion ? { ...settled, step } : { ...settled, isBuilding: true }
      }
      const isRefused = command.trigger === "click" && slide.transition?.advanceOnClick === false
      return isRefused ? settled : advance(settled, context)
    }
    case "previous": {
      const { slideIndex, step } = settle(state, context)
      const { builds } = slides[slideIndex]!
      if (step > 0) return shownAt(slideIndex, stepBefore(builds, step))
      const before = slideIndex - 1
      return before < 0 ? shownAt(slideIndex, 0) : shownAt(before, lastStep(slides[before]!.builds))
    }
    case "goTo":
      return entered(command.index, context)
    case "endTransition":
      return withoutTransition(state)
    default:
      return settle(state, context)
  }
}

/** The state after moving to the next slide; unchanged at the last one. */
export function advance(state: PresenterState, context: PresenterContext): PresenterState {
  const target = context.slides[state.slideIndex + 1]
  if (!target) return state
  const next = entered(state.slideIndex + 1, context)
  return context.reducedMotion || transitionPlaybackDurationMs(target.transition) === 0
    ? next
    : { ...next, transitionFrom: state.slideIndex }
}

/** Builds that wait for no click begin by themselves. */
export function entered(
  slideIndex: number,
  { slides, reducedMotion }: PresenterContext
): PresenterState {
  const startsByItself = slides[slideIndex]?.builds.some(({ step }) => step === 0) ?? false
  return startsByItself && !reducedMotion
    ? { slideIndex, step: -1, isBuilding: true }
    : shownAt(slideIndex, 0)
}

/** Steps without a build that can be played have no number here. */
export const nextStep = (builds: readonly SlideBuild[], after: number): number | undefined => {
  const later = builds.map(({ step }) => step).filter((step) => step > after)
  return later.length > 0 ? Math.min(...later) : undefined
}

export const lastStep = (builds: readonly SlideBuild[]): number =>
  Math.max(0, ...builds.map(({ step }) => step))

const stepBefore = (builds: readonly SlideBuild[], step: number): number =>
  lastStep(builds.filter((build) => build.step < step))

const shownAt = (slideIndex: number, step: number): PresenterState => ({
  slideIndex,
  step,
  isBuilding: false
})

/** With all that is still moving at its end. */
function settle(state: PresenterState, { slides }: PresenterContext): PresenterState {
  const { slideIndex, step, isBuilding } = state
  if (!isBuilding) return withoutTransition(state)
  return shownAt(slideIndex, nextStep(slides[slideIndex]!.builds, step) ?? step)
}

const withoutTransition = ({ slideIndex, step, isBuilding }: PresenterState): PresenterState => ({
  slideIndex,
  step,
  isBuilding
})
