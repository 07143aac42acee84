/** Ten to the power of each index: doubles hold these exactly, so dividing by them rounds once. */
const powers = Array.from({ length: 23 }, (_, exponent) => Number(`1e${exponent}`))

const isDigit = (code: number): boolean => code >= 48 && code <= 57
const [minus, plus, point, upperE, lowerE] = [45, 43, 46, 69, 101]

/**
 * Reads a path's data into one flat list: for each command the code of its letter, the count of its numbers,
 * and these. Knows absolute commands only; others are skipped.
 */
export function parsePathData(path: string): number[] {
  const list: number[] = []
  let count = -1
  let at = 0
  while (at < path.length) {
    const code = path.charCodeAt(at)
    if (code >= 65 && code <= 90 && code !== upperE) {
      count = list.push(code, 0) - 1
      at++
      continue
    }
    if (code !== minus && code !== point && !isDigit(code)) {
      at++
      continue
    }
    const start = at
    if (code === minus) at++
    let digits = 0
    let fraction = -1
    for (; at < path.length; at++) {
      const next = path.charCodeAt(at)
      if (isDigit(next)) {
        digits = digits * 10 + next - 48
        if (fraction >= 0) fraction++
      } else if (next === point && fraction < 0) fraction = 0
      else break
    }
    const after = path.charCodeAt(at)
    let value: number
    if (after === upperE || after === lowerE || digits > Number.MAX_SAFE_INTEGER || fraction > 22) {
      at = skipNumber(path, at)
      value = Number.parseFloat(path.slice(start, at))
    } else {
      value = fraction > 0 ? digits / powers[fraction]! : digits
      if (code === minus) value = -value
    }
    if (count < 0) continue
    list.push(value)
    list[count]!++
  }
  return list
}

function skipNumber(path: string, start: number): number {
  for (let at = start; at < path.length; at++) {
    const code = path.charCodeAt(at)
    const isExponent = code === upperE || code === lowerE
    const before = path.charCodeAt(at - 1)
    const isSign = (code === minus || code === plus) && (before === upperE || before === lowerE)
    if (!isDigit(code) && code !== point && !isExponent && !isSign) return at
  }
  return path.length
}
