import { useLayoutEffect, useRef, type RefObject } from "react"
import { readMotionTiming } from "../kit/glide.ts"
import {
  readIndicatorOrigin,
  resolveIndicatorOrigin,
  type IndicatorBox,
  type IndicatorOrigin
} from "./indicatorOrigin.ts"

export interface SivoInternalIndicatorProps {
  /** Shared by the triggers of one row: where the last indicator stood. */
  readonly lastOrigin: RefObject<IndicatorOrigin | null>
  readonly className: string
}

/** Marks the chosen trigger of a row, as its child. Comes there from the one that was chosen before. */
export function SivoInternalIndicator({ lastOrigin, className }: SivoInternalIndicatorProps) {
  const indicatorRef = useRef<HTMLSpanElement>(null)
  useLayoutEffect(() => {
    const indicator = indicatorRef.current!
    if (lastOrigin.current) slideFrom(lastOrigin.current, indicator)
    return () => {
      lastOrigin.current = readIndicatorOrigin(indicator)
    }
  }, [lastOrigin])
  return <span ref={indicatorRef} className={className} />
}

function slideFrom(lastOrigin: IndicatorOrigin, indicator: Element): void {
  const origin = readIndicatorOrigin(indicator)
  const from = resolveIndicatorOrigin(lastOrigin)
  const to = origin && resolveIndicatorOrigin(origin)
  if (!from || !to) return
  const trigger = origin.trigger.getBoundingClientRect()
  const placeInTrigger = ({ left, top, width, height }: IndicatorBox) => ({
    inset: `${top - trigger.top}px auto auto ${left - trigger.left}px`,
    width: `${width}px`,
    height: `${height}px`
  })
  indicator.animate([placeInTrigger(from), placeInTrigger(to)], readMotionTiming(indicator, "base"))
}
