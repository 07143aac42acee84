/*
 * Lets a pointer press start a drag only when it lands on a tab, by putting its own pointer-down
 * check in place of the toolkit's.
 */
import { PointerSensor, type PointerSensorOptions } from "@dnd-kit/core"
import type { PointerEvent as ReactPointerEvent } from "react"

export class PanelPointerSensor extends PointerSensor {
  static override activators = [
    {
      eventName: "onPointerDown" as const,
      handler: ({ nativeEvent }: ReactPointerEvent, options: PointerSensorOptions): boolean => {
        if (!canStartPanelTabDrag(nativeEvent)) return false
        options.onActivation?.({ event: nativeEvent })
        return true
      }
    }
  ]
}

/** Fingers scroll the strip instead, and what a tab holds to press is pressed. */
function canStartPanelTabDrag({ isPrimary, button, pointerType, target }: PointerEvent): boolean {
  if (!isPrimary || button !== 0 || pointerType === "touch") return false
  // `closest` finds the innermost match, so a button inside a tab is found before the tab and
  // starts no drag.
  const pressed =
    target instanceof Element && target.closest("button, a, input, [data-panel-tab-id]")
  return pressed instanceof Element && pressed.hasAttribute("data-panel-tab-id")
}
