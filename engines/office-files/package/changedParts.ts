import type { PackageGraph, PartPath } from "./PackageGraph.ts"

/** Parts that came, went, or have other bytes or links. */
export function changedParts(before: PackageGraph, after: PackageGraph): ReadonlySet<PartPath> {
  return new Set([
    ...changedEntries(before.rawParts ?? [], after.rawParts ?? [], ({ partPath }) => partPath),
    ...changedEntries(
      before.relationships,
      after.relationships,
      ({ sourcePartPath }) => sourcePartPath
    )
  ])
}

function changedEntries<Entry>(
  before: readonly Entry[],
  after: readonly Entry[],
  keyOf: (entry: Entry) => PartPath
): readonly PartPath[] {
  if (before === after) return []
  if (before.length === after.length) {
    // Nearly every change leaves all in their places. A deck may have thousands, and an edit waits for this.
    const places: number[] = []
    for (let place = 0; place < after.length; place += 1) {
      if (after[place] !== before[place]) places.push(place)
    }
    const isInPlace = (place: number) => keyOf(after[place]!) === keyOf(before[place]!)
    if (places.every(isInPlace)) return places.map((place) => keyOf(after[place]!))
  }
  const [known, now] = [new Set(before), new Set(after)]
  return [
    ...before.filter((entry) => !now.has(entry)),
    ...after.filter((entry) => !known.has(entry))
  ].map(keyOf)
}
