import type { Tile } from "../transitions/tiles.ts"

/** How an element stands on the slide, compared with how it is drawn. */
export interface AnimatedState {
  /** Absent where no build has said anything. */
  readonly visible?: boolean
  /** Times the drawn one. */
  readonly opacity: number
  /** Shares of the slide's width and height. */
  readonly x: number
  readonly y: number
  /** In degrees, clockwise. */
  readonly rotation: number
  readonly scaleX: number
  readonly scaleY: number
  /** The parts that show, when it isn't all of it. */
  readonly clip?: readonly Tile[]
}

export const DRAWN: AnimatedState = {
  opacity: 1,
  x: 0,
  y: 0,
  rotation: 0,
  scaleX: 1,
  scaleY: 1
}

export const isTransformed = ({ x, y, rotation, scaleX, scaleY }: AnimatedState): boolean =>
  x !== 0 || y !== 0 || rotation !== 0 || scaleX !== 1 || scaleY !== 1
