/** A rectangle in a view box of 200 by 200. */
export interface TaskLoaderRect {
  readonly fill: string
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  /** Classes of `taskLoader.css` that move it, one for each layer around it, the outermost first. */
  readonly boxes: readonly string[]
}

/**
 * Nine squares, each task with its own movement. The digits say in which turn a square moves. At 16
 * pixels a square is 3 pixels wide and stands 2 pixels from the next one.
 */
export const TASK_LOADER_ANIMATIONS = {
  // A light walks round.
  thinking: squares(["012", "7 3", "654"], inTurn("sivo-task-glow")),
  // Line after line gets written.
  working: squares(["012", "345", "678"], inTurn("sivo-task-glow")),
  // A beam sweeps over.
  web_search: squares(["024", "024", "024"], inTurn("sivo-task-glow")),
  // A picture comes out of scattered points.
  generating_image: squares(["270", "518", "463"], inTurn("sivo-task-develop")),
  // A prompt with its cursor.
  executing_code: squares(["0  ", " 0 ", "0 1"], (turn) => (turn === 1 ? ["sivo-task-blink"] : [])),
  // A block vanishes in one corner and comes up in the other.
  oska_teleport: squares(["00 ", "00 ", "   "], () => ["sivo-task-jump", "sivo-task-shrink"])
} satisfies Readonly<Record<string, readonly TaskLoaderRect[]>>

export type TaskLoaderVariant = keyof typeof TASK_LOADER_ANIMATIONS

function squares(
  rows: readonly string[],
  boxesOf: (turn: number) => readonly string[]
): readonly TaskLoaderRect[] {
  const size = { width: 37.5, height: 37.5 }
  return rows.flatMap((row, y) =>
    Array.from(row).flatMap((turn, x) => {
      const place = { x: 12.5 + 62.5 * x, y: 12.5 + 62.5 * y }
      const boxes = boxesOf(Number(turn))
      return turn === " " ? [] : [{ fill: "currentColor", ...place, ...size, boxes }]
    })
  )
}

function inTurn(className: string): (turn: number) => readonly string[] {
  return (turn) => [`${className} sivo-task-turn-${turn}`]
}
