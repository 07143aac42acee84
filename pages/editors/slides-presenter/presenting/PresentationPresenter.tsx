/*
 * Runs a slide show in a modal dialog. Keys, clicks and a timer become commands, and the reducer
 * turns each into the next state of slide, step and transition. The current slide and its
 * neighbours are mounted as layers, which report when they are drawn and when their builds end. On
 * a change of slide the transition plays first, once the new slide is drawn; its end is
 * dispatched, and only then may the layer play builds. A timed advance waits for both.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useReducer, useRef, useState } from "react"
import type { SlideBuild, SlideTransition } from "#engines/presentation/index.ts"
import type { SlideResources } from "../slide/PresentationSlideMarkup.tsx"
import { commandOfKey } from "./presenterKeys.ts"
import { PresenterLayer } from "./PresenterLayer.tsx"
import {
  entered,
  lastStep,
  present,
  type PresenterCommand,
  type PresenterState
} from "./presenterState.ts"
import { playSlideTransition } from "./transitions/playSlideTransition.ts"
import { useFullScreen } from "./useFullScreen.ts"

export interface PresenterSlide {
  readonly slideId: string
  readonly width: number
  readonly height: number
  /** What a screen reader says of it. */
  readonly text: string
  readonly builds: readonly SlideBuild[]
  readonly transition: SlideTransition | null
}

export interface PresentationPresenterProps {
  /** At least one. */
  readonly slides: readonly PresenterSlide[]
  readonly label: string
  readonly resources: SlideResources
  /**
   * Gives the slide as SVG text. On null the layer stays empty and doesn't report itself drawn.
   */
  readonly drawSlide: (slideId: string) => Promise<string | null>
  readonly onClose: () => void
}

/** A deck that is shown slide by slide on the whole screen. */
export function PresentationPresenter({
  slides,
  label,
  resources,
  drawSlide,
  onClose
}: PresentationPresenterProps) {
  const dialog = useRef<HTMLDialogElement>(null)
  const stage = useRef<HTMLDivElement>(null)
  // Read once: a change of the setting during the show has no effect.
  const [reducedMotion] = useState(() => matchMedia("(prefers-reduced-motion: reduce)").matches)
  const context = { slides, reducedMotion }
  const [state, dispatch] = useReducer(
    (now: PresenterState, command: PresenterCommand) => present(now, command, context),
    context,
    (first) => entered(0, first)
  )
  const { slideIndex, transitionFrom } = state
  const shown = slides[slideIndex]!
  // On a stage of 1000 by 1000 a ratio of 2 gives a width of min(1000, 2000) = 1000 and a height
  // of 500, so the whole slide fits.
  const ratio = shown.width / shown.height
  const incoming = useRef<HTMLDivElement>(null)
  const outgoing = useRef<HTMLDivElement>(null)
  // Each report makes a new set, because React skips a render when the state is the same object.
  const [drawnIds, setDrawnIds] = useState<ReadonlySet<string>>(new Set())
  const isDrawn = drawnIds.has(shown.slideId)

  // A modal dialog keeps the focus, and all keys, from the page behind it.
  useLayoutEffect(() => {
    // Kept for the cleanup, when the ref may already be empty.
    const shownDialog = dialog.current
    shownDialog?.showModal()
    // Only one that is closed gives the focus back.
    return () => shownDialog?.close()
  }, [])
  useFullScreen(stage, onClose)
  useLayoutEffect(() => {
    // Until the new slide is drawn, the one before stays.
    if (transitionFrom === undefined || !isDrawn) return undefined
    if (!incoming.current || !outgoing.current) return undefined
    // Keeps a playback that settles after the cleanup from ending the transition that follows it.
    let isCurrent = true
    const playback = playSlideTransition({
      transition: shown.transition,
      incoming: incoming.current,
      outgoing: outgoing.current,
      aspectRatio: ratio,
      reducedMotion
    })
    const follow = async (): Promise<void> => {
      const end = await playback.finished
      if (isCurrent && end === "finished") dispatch({ kind: "endTransition" })
    }
    void follow()
    return () => {
      isCurrent = false
      playback.cancel()
    }
  }, [transitionFrom, isDrawn, shown, ratio, reducedMotion])
  useEffect(() => {
    const waitMs = shown.transition?.advanceAfterMs
    // An advance of 0 ms still sets a timer; only undefined means none. A new state starts the
    // wait afresh: with 3000 ms, a step taken at 2000 puts the advance at 5000 or later.
    if (waitMs === undefined || state.isBuilding || transitionFrom !== undefined) return undefined
    const timer = setTimeout(() => dispatch({ kind: "next", trigger: "time" }), waitMs)
    return () => clearTimeout(timer)
  }, [shown, state, transitionFrom])

  const pressKey = (event: KeyboardEvent): void => {
    // Escape ends the dialog, and nothing around it.
    if (event.key === "Escape") event.stopPropagation()
    const command = commandOfKey(event.key, slides.length)
    // Keys without a command keep what the browser does with them.
    if (!command) return
    event.preventDefault()
    event.stopPropagation()
    dispatch(command)
  }

  return (
    <dialog
      ref={dialog}
      aria-label={label}
      className="fixed inset-0 m-0 size-full max-h-none max-w-none border-0 bg-black p-0 outline-none"
      onKeyDown={pressKey}
      onClick={(event) => {
        event.stopPropagation()
        dispatch({ kind: "next", trigger: "click" })
      }}
      onCancel={(event) => {
        // The browser would close the dialog by itself while the owner still renders it. Outside
        // full screen onClose is called directly; in full screen, only if leaving it fails.
        event.preventDefault()
        // While this has the screen, nothing behind it can have the focus.
        if (document.fullscreenElement) document.exitFullscreen().catch(onClose)
        else onClose()
      }}
    >
      <div
        ref={stage}
        className="@container-size relative size-full overflow-hidden bg-black select-none"
      >
        <div
          className="absolute inset-0 m-auto overflow-hidden"
          style={{ aspectRatio: ratio, width: `min(100cqw, calc(100cqh * ${ratio}))` }}
        >
          {slides.map((slide, index) => {
            // After a jump from index 2 to index 7, the layers 6, 7 and 8 are mounted, and 2 as
            // well until its transition ends.
            const isShown = index === slideIndex
            const isLeaving = index === transitionFrom
            // The neighbours stand ready: a slide has to be there at once.
            if (Math.abs(index - slideIndex) > 1 && !isLeaving) return null
            // The key is the slide, so a layer that goes from waiting to shown keeps its drawing.
            // A leaving slide stands after its last build.
            return (
              <PresenterLayer
                key={slide.slideId}
                ref={isShown ? incoming : isLeaving ? outgoing : null}
                slide={slide}
                resources={resources}
                drawSlide={drawSlide}
                reducedMotion={reducedMotion}
                place={isShown ? "shown" : isLeaving ? "leaving" : "waiting"}
                step={isShown ? state.step : lastStep(slide.builds)}
                isBuilding={isShown && state.isBuilding && transitionFrom === undefined}
                onDrawn={(slideId) => setDrawnIds((known) => new Set([...known, slideId]))}
                onBuildEnd={() => dispatch({ kind: "endBuild" })}
              />
            )
          })}
        </div>
        <p className="sr-only" aria-live="polite">
          {shown.text}
        </p>
      </div>
    </dialog>
  )
}
