import type { FrameScriptHost } from "../frame-scripts/messages.ts"
import { PickerChannels, pickerTypes, type PickerRequest } from "./messages.ts"

/** A field's icon and the room around it. */
const iconWidth = 30

/** Runs in the documents of views: nobody would see the browser's own pickers there. */
export default function start(desktopShell: FrameScriptHost): void {
  let asking: HTMLInputElement | null = null
  const open = (event: MouseEvent): void => {
    const [field] = event.composedPath()
    if (!event.isTrusted || !(field instanceof HTMLInputElement) || !isPickerAt(field, event))
      return
    event.preventDefault()
    asking = field
    const { type, value, min, max, step } = field
    const { x, y, width, height } = field.getBoundingClientRect()
    const request: PickerRequest = { type, value, min, max, step, x, y, width, height }
    desktopShell.send(PickerChannels.OPEN, request)
  }
  addEventListener("click", open, { capture: true })
  desktopShell.on(PickerChannels.VALUE, (value) => {
    if (!asking) return
    asking.value = String(value)
    for (const type of ["input", "change"]) asking.dispatchEvent(new Event(type, { bubbles: true }))
  })
}

/** Days and hours can also be typed: only the icon opens a picker for them. */
function isPickerAt(field: HTMLInputElement, { clientX }: MouseEvent): boolean {
  if (!pickerTypes.has(field.type) || field.disabled || field.readOnly) return false
  const { left, right } = field.getBoundingClientRect()
  const isRightToLeft = getComputedStyle(field).direction === "rtl"
  const fromEnd = isRightToLeft ? clientX - left : right - clientX
  return field.type === "color" || fromEnd <= iconWidth
}
