/*
 * Measures the slide's layer and the stage around it, and measures again whenever either changes
 * its size. Callers get zeros until the first measurement, which the layout effect makes before
 * the browser paints.
 */
import { type RefObject, useLayoutEffect, useState } from "react"

/** How large the slide is drawn, and how much of what lies around it can be seen. In pixels. */
export interface StageFrame {
  readonly width: number
  readonly height: number
  /**
   * Distances from the slide's edges to those of the stage. They turn negative where the slide
   * reaches beyond it: a slide starting at 40 in a stage starting at 60 gives -20.
   */
  readonly around: {
    readonly left: number
    readonly top: number
    readonly right: number
    readonly bottom: number
  }
}

const NOTHING: StageFrame = {
  width: 0,
  height: 0,
  around: { left: 0, top: 0, right: 0, bottom: 0 }
}

export function useStageFrame(layer: RefObject<HTMLElement | null>): StageFrame {
  const [frame, setFrame] = useState(NOTHING)
  useLayoutEffect(() => {
    const slide = layer.current
    const stage = slide?.closest("[data-slide-stage]")
    // Without a stage among the layer's ancestors the frame stays at zero.
    if (!slide || !stage) return undefined
    const measure = (): void => {
      const [own, outer] = [slide.getBoundingClientRect(), stage.getBoundingClientRect()]
      setFrame({
        width: own.width,
        height: own.height,
        around: {
          left: own.left - outer.left,
          top: own.top - outer.top,
          right: outer.right - own.right,
          bottom: outer.bottom - own.bottom
        }
      })
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(slide)
    observer.observe(stage)
    return () => observer.disconnect()
  }, [layer])
  return frame
}
