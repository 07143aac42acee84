/** The source pixels that one destination pixel shows. */
export type SampleRun = readonly number[]

/** The source pixel under the middle of a destination pixel. */
export function gdiNearest(index: number, srcLen: number, dstLen: number): number {
  return Math.min(srcLen - 1, Math.floor(((2 * index + 1) * srcLen) / (2 * dstLen)))
}

/**
 * What each destination pixel of an axis shows. With `combine`, the pixels that a reduction would drop come
 * along with the next one that stays.
 */
export function axisSamples(
  srcStart: number,
  srcLen: number,
  dstLen: number,
  reverse: boolean,
  combine: boolean
): readonly SampleRun[] {
  if (srcLen < 1 || dstLen < 1) return []
  const place = (index: number) => srcStart + (reverse ? srcLen - 1 - index : index)
  let next = 0
  return Array.from({ length: dstLen }, (_, index) => {
    const nearest = gdiNearest(index, srcLen, dstLen)
    if (!combine || dstLen >= srcLen) return [place(nearest)]
    const run: number[] = []
    while (next <= nearest) run.push(place(next++))
    return run
  })
}
