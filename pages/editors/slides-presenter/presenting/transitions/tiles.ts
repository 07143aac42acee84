/*
 * Works out which parts of a new slide are visible at a given progress, and writes them as one CSS
 * clip path. A transition is first turned into a function of progress, and anything random is
 * drawn at that moment, so later calls agree with each other. Tiles are shares from 0 to 1 and
 * become percentages only in the clip path, which keeps them independent of the slide's size.
 */
import type { SlideTransition } from "#engines/presentation/index.ts"
import { shuffledRange } from "./shuffledRange.ts"

/** A part of the slide, in shares of its width and height. */
export interface Tile {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

type TiledTransition = SlideTransition & {
  readonly kind: "blinds" | "checker" | "comb" | "randomBar" | "dissolve" | "strips"
}

export const isTiled = (transition: SlideTransition): transition is TiledTransition =>
  ["blinds", "checker", "comb", "randomBar", "dissolve", "strips"].includes(transition.kind)

const BLINDS = 6
const CHECKER_ROWS = 6
const COMB_TEETH = 10
const BARS = 48
const STRIPS = 16
const DISSOLVE_ROWS = 18

/** Which tiles of the new slide show, by how much of the time has passed (0 to 1). */
export function tilesOf(
  transition: TiledTransition,
  aspectRatio: number,
  random: () => number
): (progress: number) => readonly Tile[] {
  switch (transition.kind) {
    // Each blind grows from its own start: at half time the first of 6 reaches from 0 to 1/12.
    case "blinds":
      return (progress) =>
        bars(BLINDS, transition.orientation, (start, size) => [start, start + size * progress])
    case "randomBar": {
      // Drawn once, outside the returned function, so a bar that has appeared stays. At progress
      // 0.25 the bars with turns 0 to 11 show; at 1 all 48 do, as the highest turn is 47.
      const turns = shuffledRange(BARS, random)
      return (progress) =>
        bars(BARS, transition.orientation, (start, size, index) =>
          turns[index]! < progress * BARS ? [start, start + size] : null
        )
    }
    // Even teeth grow from the start and odd ones from the end, so they slide into each other.
    case "comb":
      return (progress) =>
        bars(COMB_TEETH, transition.orientation, (start, size) => [start, start + size]).map(
          (bar, index) => along(bar, transition.orientation, index % 2 === 0, progress)
        )
    case "checker":
      return checker(transition.orientation, aspectRatio)
    case "dissolve": {
      // Keeps the tiles about square: at 16:9, 18 rows get 32 columns, 576 tiles in all.
      const columns = Math.max(1, Math.round(DISSOLVE_ROWS * aspectRatio))
      const turns = shuffledRange(columns * DISSOLVE_ROWS, random)
      return (progress) =>
        turns.flatMap((turn, place) => {
          // The strict comparison leaves nothing at progress 0 and everything at 1.
          if (turn >= progress * turns.length) return []
          const column = place % columns
          const row = Math.floor(place / columns)
          return [
            {
              left: column / columns,
              right: (column + 1) / columns,
              top: row / DISSOLVE_ROWS,
              bottom: (row + 1) / DISSOLVE_ROWS
            }
          ]
        })
    }
    default: {
      const goesLeft = transition.direction.startsWith("l")
      const goesDown = transition.direction.endsWith("d")
      return (progress) =>
        bars(STRIPS, "horz", (start, size) => [start, start + size]).map((bar, index) => {
          // Strips start one after another but each takes half the time. At progress 0.5 the first
          // in turn is full, one with turn 0.5 is half open, and the last, with turn 15/16, has
          // just begun. Doubling the progress lets that one finish too.
          const turn = (goesDown ? index : STRIPS - 1 - index) / STRIPS
          const shown = Math.min(Math.max(2 * progress - turn, 0), 1)
          return along(bar, "horz", !goesLeft, shown)
        })
    }
  }
}

/** Slices of the slide: "horz" are lines, "vert" columns. */
function bars(
  count: number,
  orientation: "horz" | "vert",
  extent: (start: number, size: number, index: number) => readonly [number, number] | null
): readonly Tile[] {
  return Array.from({ length: count }, (_, index) => extent(index / count, 1 / count, index))
    .filter((found) => found !== null)
    .map(([start, end]) =>
      orientation === "horz"
        ? { left: 0, right: 1, top: start, bottom: end }
        : { left: start, right: end, top: 0, bottom: 1 }
    )
}

/** A bar that grows along its length. */
function along(
  bar: Tile,
  orientation: "horz" | "vert",
  fromStart: boolean,
  progress: number
): Tile {
  // At progress 0.25 this is 0 to 0.25 from the start, or 0.75 to 1 from the end.
  const [start, end] = fromStart ? [0, progress] : [1 - progress, 1]
  return orientation === "horz"
    ? { ...bar, left: start, right: end }
    : { ...bar, top: start, bottom: end }
}

/** Each second field opens first, and grows on over its neighbour. */
function checker(
  orientation: "horz" | "vert",
  aspectRatio: number
): (progress: number) => readonly Tile[] {
  // Fields run along the direction of growth and lines lie across it. The count that follows the
  // aspect ratio changes sides with the orientation, so fields stay about square: at 16:9 there
  // are 6 rows and 11 columns.
  const [lines, fields] =
    orientation === "horz"
      ? [CHECKER_ROWS, Math.max(2, Math.round(CHECKER_ROWS * aspectRatio))]
      : [Math.max(2, Math.round(CHECKER_ROWS * aspectRatio)), CHECKER_ROWS]
  return (progress) =>
    Array.from({ length: lines }, (_, line) => line).flatMap((line) =>
      Array.from({ length: Math.ceil(fields / 2) + 1 }, (_, pair) => {
        // Odd lines begin one field earlier, which staggers the pattern. Their first field starts
        // outside the slide, so it shows only after half time, when the growth reaches the edge.
        // The extra pair covers the far end; where it starts beyond the slide, both its sides are
        // held at 1 and it stays empty.
        const start = (2 * pair - (line % 2)) / fields
        const from = Math.max(start, 0)
        const to = Math.min(Math.max(start + (2 * progress) / fields, from), 1)
        const across = { start: line / lines, end: (line + 1) / lines }
        return orientation === "horz"
          ? { left: Math.min(from, 1), right: to, top: across.start, bottom: across.end }
          : { left: across.start, right: across.end, top: Math.min(from, 1), bottom: to }
      })
    )
}

/**
 * Rounds to two decimals: 1/6 becomes 16.67%.
 */
const percent = (share: number): string => `${Math.round(share * 10_000) / 100}%`

/** One outline around all tiles. Between them it runs along the slide's edge, where nobody sees its way. */
export function clipPathOf(tiles: readonly Tile[]): string {
  // Each tile is entered from the left edge at its top and left the same way, so the connecting
  // path encloses no area. All tiles are traced in the same direction, so they don't cancel each
  // other out.
  const outlines = tiles.flatMap(({ left, top, right, bottom }) => [
    `0% ${percent(top)}`,
    `${percent(left)} ${percent(top)}`,
    `${percent(right)} ${percent(top)}`,
    `${percent(right)} ${percent(bottom)}`,
    `${percent(left)} ${percent(bottom)}`,
    `${percent(left)} ${percent(top)}`,
    `0% ${percent(top)}`
  ])
  return tiles.length === 0 ? "inset(100%)" : `polygon(${outlines.join(", ")})`
}
