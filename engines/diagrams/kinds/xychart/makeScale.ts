export interface Scale {
  readonly min: number
  readonly max: number
  readonly ticks: readonly number[]
}

/** Round numbers from below the least to above the most, about `count` of them. */
export function makeScale(least: number, most: number, count: number): Scale {
  const size = Math.max(Math.abs(least), Math.abs(most))
  // Values that no axis could tell apart run through its middle.
  const isLevel = most - least <= size * 1e-9
  const [start, end] = isLevel ? [least - size / 2, least + (size / 2 || 1)] : [least, most]
  const rough = (end - start) / count
  const power = 10 ** Math.floor(Math.log10(rough))
  const step = ([1, 2, 2.5, 5, 10].find((factor) => factor * power >= rough * 0.999) ?? 10) * power
  const first = Math.floor(start / step + 1e-9)
  const last = Math.max(first + 1, Math.ceil(end / step - 1e-9))
  const ticks = Array.from({ length: last - first + 1 }, (_, index) =>
    Number(((first + index) * step).toPrecision(12))
  )
  return { min: ticks[0]!, max: ticks.at(-1)!, ticks }
}
