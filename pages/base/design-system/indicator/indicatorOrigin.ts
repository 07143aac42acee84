/** Where an indicator stands inside its trigger, in pixels. Stays true when the trigger moves. */
export interface IndicatorOrigin {
  readonly trigger: Element
  readonly offsetLeft: number
  readonly offsetTop: number
  readonly width: number
  readonly height: number
}

/** A box in the window, in pixels. */
export interface IndicatorBox {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

/** Nothing for an indicator that has no place on the page. */
export function readIndicatorOrigin(element: Element): IndicatorOrigin | null {
  const trigger = element.parentElement
  if (!trigger) return null
  const { left, top, width, height } = element.getBoundingClientRect()
  if (width <= 0 || height <= 0) return null
  const triggerBox = trigger.getBoundingClientRect()
  return {
    trigger,
    offsetLeft: left - triggerBox.left,
    offsetTop: top - triggerBox.top,
    width,
    height
  }
}

/** The box of the indicator now, wherever its trigger has gone since. */
export function resolveIndicatorOrigin(origin: IndicatorOrigin): IndicatorBox | null {
  const triggerBox = origin.trigger.getBoundingClientRect()
  if (triggerBox.width <= 0 || triggerBox.height <= 0) return null
  return {
    left: triggerBox.left + origin.offsetLeft,
    top: triggerBox.top + origin.offsetTop,
    width: origin.width,
    height: origin.height
  }
}
