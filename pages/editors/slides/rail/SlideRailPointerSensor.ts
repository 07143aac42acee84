/*
 * Lets a slide drag begin only with the main button of a primary pointer that is not a finger.
 */
import { PointerSensor, type PointerSensorOptions } from "@dnd-kit/core"
import type { PointerEvent as ReactPointerEvent } from "react"

export class SlideRailPointerSensor extends PointerSensor {
  /**
   * Replaces the inherited list, so this handler alone decides. On false the press starts no drag.
   */
  static override activators = [
    {
      eventName: "onPointerDown" as const,
      handler: ({ nativeEvent }: ReactPointerEvent, options: PointerSensorOptions): boolean => {
        if (!canStartSlideDrag(nativeEvent)) return false
        options.onActivation?.({ event: nativeEvent })
        return true
      }
    }
  ]
}

/** Fingers scroll the rail instead. */
const canStartSlideDrag = ({ isPrimary, button, pointerType }: PointerEvent): boolean =>
  isPrimary && button === 0 && pointerType !== "touch"
