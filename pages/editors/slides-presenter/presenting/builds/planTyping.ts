/*
 * Works out which letters or words of a build's elements are visible at a given time, as tiles in
 * shares of each element's box. All units are measured up front, and each element gets a function
 * that filters its own by elapsed time. One running count spans all the elements, so they come one
 * after another and not side by side. Tiles that touch on one line are joined at the end.
 */
import type { SlideBuild } from "#engines/presentation/index.ts"
import type { Tile } from "../transitions/tiles.ts"

type BuildIteration = NonNullable<SlideBuild["iterate"]>

/** The parts of an element that show so long after its text has begun to come letter by letter. */
type TypedTiles = (elapsedMs: number) => readonly Tile[]

/** Null where a text can't be taken apart: then it comes as a whole. */
export function planTyping(
  targets: readonly SVGGraphicsElement[],
  { by, intervalMs, backwards }: BuildIteration
): ReadonlyMap<SVGGraphicsElement, TypedTiles> | null {
  const units = targets.map((target) => measureUnits(target, by))
  if (units.includes(null)) return null
  const count = units.reduce((sum, own) => sum + own!.length, 0)
  if (count === 0) return null
  let before = 0
  return new Map(
    targets.map((target, index) => {
      // The returned function runs later, when the running count has moved on, so each element
      // keeps its own start.
      const first = before
      const own = units[index]!
      before += own.length
      // With elements of 3 and 2 units, the second one's first unit has turn 3, or 5 - 1 - 3 - 0 =
      // 1 when backwards. Turn 0 shows at once.
      const turnOf = (place: number): number =>
        backwards ? count - 1 - first - place : first + place
      return [
        target,
        (elapsedMs) =>
          joinNeighbours(own.filter((_, place) => turnOf(place) * intervalMs <= elapsedMs))
      ]
    })
  )
}

/** Letters or words as parts of the box around an element, in reading order. */
function measureUnits(
  target: SVGGraphicsElement,
  by: BuildIteration["by"]
): readonly Tile[] | null {
  const toScreen = target.getScreenCTM()
  const box = target.getBBox()
  if (!toScreen || box.width === 0 || box.height === 0) return null
  const units: Tile[] = []
  for (const text of target.querySelectorAll("text")) {
    const ownToScreen = text.getScreenCTM()
    const content = text.textContent
    // Matches are found in the string but measured by character index, so both must count the same
    // characters. Collapsed white space, for one, breaks that.
    if (!ownToScreen || text.getNumberOfChars() !== content.length) return null
    const toTarget = DOMMatrix.fromMatrix(toScreen).inverse().multiply(ownToScreen)
    // Combining marks stay with their letter, and white space makes no unit and takes no turn.
    for (const { 0: unit, index } of content.matchAll(by === "word" ? /\S+/g : /\S\p{M}*/gu)) {
      const tiles = Array.from({ length: unit.length }, (_, place) =>
        tileOf(text.getExtentOfChar(index + place), toTarget, box)
      )
      units.push(tiles.reduce(joinTiles))
    }
  }
  return units
}

function tileOf(extent: DOMRect, toTarget: DOMMatrix, box: DOMRect): Tile {
  const corners = [
    toTarget.transformPoint({ x: extent.x, y: extent.y }),
    toTarget.transformPoint({ x: extent.x + extent.width, y: extent.y + extent.height })
  ] as const
  const across = corners.map(({ x }) => (x - box.x) / box.width)
  const down = corners.map(({ y }) => (y - box.y) / box.height)
  return {
    left: Math.min(...across),
    right: Math.max(...across),
    top: Math.min(...down),
    bottom: Math.max(...down)
  }
}

const joinTiles = (one: Tile, other: Tile): Tile => ({
  left: Math.min(one.left, other.left),
  right: Math.max(one.right, other.right),
  top: Math.min(one.top, other.top),
  bottom: Math.max(one.bottom, other.bottom)
})

/** A line that is there needs one tile, however many letters it has. */
function joinNeighbours(tiles: readonly Tile[]): readonly Tile[] {
  const joined: Tile[] = []
  for (const tile of tiles) {
    const last = joined.at(-1)
    // Compares only with the last tile, so it relies on reading order. The gap between two joined
    // words is covered too.
    const isSameLine = last && tile.top < last.bottom && Math.abs(tile.top - last.top) < 0.001
    if (isSameLine) joined[joined.length - 1] = joinTiles(last, tile)
    else joined.push(tile)
  }
  return joined
}
