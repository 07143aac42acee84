import type { PointerEvent } from "react"

/** Tells where the pointer is in a box: from 0 to 1 on both axes, however far beside it somebody drags. */
export function dragHandlers(onMove: (x: number, y: number) => void) {
  const report = ({ currentTarget, clientX, clientY }: PointerEvent<HTMLElement>): void => {
    const { left, top, width, height } = currentTarget.getBoundingClientRect()
    onMove(within((clientX - left) / width), within((clientY - top) / height))
  }
  return {
    onPointerDown(event: PointerEvent<HTMLElement>): void {
      if (event.button !== 0) return
      event.currentTarget.setPointerCapture(event.pointerId)
      event.currentTarget.focus({ preventScroll: true })
      report(event)
    },
    onPointerMove(event: PointerEvent<HTMLElement>): void {
      if (event.currentTarget.hasPointerCapture(event.pointerId)) report(event)
    }
  }
}

export const within = (share: number): number => Math.min(Math.max(share, 0), 1)
