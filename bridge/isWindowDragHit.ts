/** Lie over a part that moves the window, let presses through to it, and still must not move it. */
const noDragPatches = "[data-no-drag-patch]"

/** Whether a press at this place of the page takes hold of the window. */
export function isWindowDragHit(target: EventTarget | null, x: number, y: number): boolean {
  if (!(target instanceof Element)) return false
  if (getComputedStyle(target).getPropertyValue("--desktop-window-drag").trim() !== "drag") {
    return false
  }
  return !Array.from(document.querySelectorAll(noDragPatches)).some((patch) => {
    const { left, right, top, bottom } = patch.getBoundingClientRect()
    return left <= x && x < right && top <= y && y < bottom
  })
}
