interface Wish {
  /** Where its middle wants to be. */
  readonly wanted: number
  readonly size: number
}

/**
 * Puts things in a row so that they keep the gap and all together stay as near to their wishes as they can.
 * Gives their middles; the row keeps its order.
 */
export function separate(row: readonly Wish[], gap: number): readonly number[] {
  // Without its neighbours' sizes each thing is a point, and points may not overtake each other.
  const offsets: number[] = []
  const blocks: { sum: number; count: number }[] = []
  let offset = 0
  for (const [index, { wanted, size }] of row.entries()) {
    if (index > 0) offset += (row[index - 1]!.size + size) / 2 + gap
    offsets.push(offset)
    blocks.push({ sum: wanted - offset, count: 1 })
    // Where one would, both go to the middle between their wishes.
    for (;;) {
      const [before, last] = [blocks.at(-2), blocks.at(-1)!]
      if (!before || before.sum / before.count <= last.sum / last.count) break
      blocks.pop()
      before.sum += last.sum
      before.count += last.count
    }
  }
  return blocks
    .flatMap(({ sum, count }) => Array.from({ length: count }, () => sum / count))
    .map((point, index) => point + offsets[index]!)
}
