/*
 * Puts the rain animation on a canvas and ties it to the life of a React component. The running
 * state lives in a ref, outside React's rendering, and is changed in place by the functions of
 * `matrixRain.ts`. One effect creates the state, starts the frames and cleans up; the other passes
 * changed props into the running state, so that the rain goes on without a restart.
 */
import { useEffect, useRef } from "react"
import { cn } from "../kit/cn.ts"
import { useSivoStableCallback } from "../kit/useSivoStableCallback.ts"
import {
  animateNextFrame,
  initializeState,
  observeContainerResize,
  updateAnimationLoop,
  updateRainDrops,
  updateState,
  type MatrixRainState
} from "./matrixRain.ts"
import { mergeProps, type GivenMatrixRainProps } from "./matrixRainProps.ts"

export interface SivoMatrixRainProps extends GivenMatrixRainProps {
  readonly className?: string | undefined
}

/** Characters that fall like rain. It fills its container; under reduced motion it stands still. */
export function SivoMatrixRain({ className, ...givenProps }: SivoMatrixRainProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const rain = useRef<MatrixRainState>(null)
  const props = mergeProps(givenProps)
  // The props are plain values: their text tells whether one has changed.
  const propsText = JSON.stringify(props)
  // The starting effect depends on this function and not on the props. If its identity changed,
  // the rain would be torn down and begun anew.
  const getProps = useSivoStableCallback(() => props)
  // On mount this runs before the effect below, finds no state yet and does nothing; the first
  // props arrive through `initializeState`.
  useEffect(() => {
    if (rain.current) updateState(JSON.parse(propsText), rain.current)
  }, [propsText])
  useEffect(() => {
    const state = initializeState(getProps(), canvas.current!)
    rain.current = state
    if (!state) return undefined
    const stopObserving = observeContainerResize(state)
    // The preference is read once, at the start. Otherwise the first call draws no step, as its
    // time is not past the next one, and only asks for a frame.
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) drawStill(state)
    else updateAnimationLoop(state, performance.now(), performance.now())
    // Clearing the ref keeps a later change of props from reaching a state that has stopped.
    return () => {
      stopObserving()
      cancelAnimationFrame(state.animationId)
      rain.current = null
    }
  }, [getProps])
  return (
    <canvas
      ref={canvas}
      aria-hidden
      style={{ zIndex: props.zIndex }}
      className={cn("pointer-events-none absolute inset-0 size-full", className)}
    />
  )
}

/**
 * Runs all steps within one frame, so only the end result is seen. With 12 rows that makes 24
 * steps, enough for drops to have reached the lowest row. The frame's id is kept so that
 * unmounting can cancel it.
 */
function drawStill(state: MatrixRainState): void {
  state.animationId = requestAnimationFrame(() => {
    for (let step = 0; step < 2 * state.gridRows; step++) {
      updateRainDrops(state)
      animateNextFrame(state)
    }
  })
}
