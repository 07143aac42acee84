/*
 * Small helpers for angles in degrees and for points and boxes on a slide.
 */
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"

export const radians = (degrees: number): number => (degrees * Math.PI) / 180

/** From 0 up to a full turn. */
export const normalizedRotation = (degrees: number): number => ((degrees % 360) + 360) % 360

/**
 * Turns about the origin: (1, 0) by 90 degrees comes to about (0, 1).
 */
export function turned({ x, y }: SlidePoint, degrees: number): SlidePoint {
  const [cos, sin] = [Math.cos(radians(degrees)), Math.sin(radians(degrees))]
  return { x: x * cos - y * sin, y: x * sin + y * cos }
}

export const centreOf = ({ x, y, width, height }: SlideBounds): SlidePoint => ({
  x: x + width / 2,
  y: y + height / 2
})
