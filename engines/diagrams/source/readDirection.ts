import type { Direction } from "../graph/Graph.ts"

/** The way that a line such as `direction LR` sets, if it is one. */
export function readDirection(line: string): Direction | undefined {
  const way = /^direction\s+(TB|TD|BT|LR|RL)$/.exec(line)?.[1]
  return way === "TD" ? "TB" : (way as Direction | undefined)
}
