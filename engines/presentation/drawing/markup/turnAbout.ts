/*
 * Builds a turn about any point out of two moves and a turn about the origin.
 */
import { type Matrix, multiplyMatrices, rotation, translation } from "./matrix.ts"

/** In degrees clockwise, about a point. */
export function turnAbout(degrees: number, x: number, y: number): Matrix {
  if (degrees === 0) return translation(0, 0)
  // Read from the right: the point goes to the origin, the turn happens there, and the point goes
  // back.
  return multiplyMatrices(translation(x, y), rotation(degrees), translation(-x, -y))
}
