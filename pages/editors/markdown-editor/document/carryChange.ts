/** More readings of a long text would hold up the page. */
const MOST_READ = 500_000

/** How many characters beside a change must be the same, on its left and on its right. */
const surroundings = [40, 12, 4, 1].flatMap((size) => [
  [size, size],
  [size, 0],
  [0, size]
])

/**
 * What `source` may look like after the change from `before` to `after`, the likeliest first. `before` says
 * the same as `source`, written in another way:
 *
 *     before  - one        source  *  one       after  - one
 *             - _two_              *  *two*            - _two_ three
 *
 * gives "*  one" and "*  *two* three". Whoever asks has to read what comes, and take the first that is right.
 */
export function* carryChange(source: string, before: string, after: string): Generator<string> {
  const { start, removedEnd, addedEnd } = findChange(before, after)
  const added = after.slice(start, addedEnd)
  const tried = new Set<string>()
  for (const [left = 0, right = 0] of surroundings) {
    const from = Math.max(0, start - left)
    const surrounded = before.slice(from, removedEnd + right)
    const isAtEnd = left === 0 && removedEnd === before.length
    if (!surrounded && !isAtEnd) continue
    const found = isAtEnd
      ? source.length - surrounded.length
      : findNth(source, surrounded, countUntil(before, surrounded, from))
    if (found < 0) continue
    const place = found + start - from
    const changed = source.slice(0, place) + added + source.slice(place + removedEnd - start)
    if (tried.has(changed)) continue
    tried.add(changed)
    yield changed
    if (tried.size * source.length > MOST_READ) return
  }
}

/** The shortest part that differs. Whole lines that came or went begin at a line's start. */
function findChange(before: string, after: string) {
  const shorter = Math.min(before.length, after.length)
  const start = countSame(before, after, (text, index) => text[index])
  const end = countSame(before, after, (text, index) => text[text.length - 1 - index])
  const fromEnd = Math.min(end, shorter - start)
  const longer = before.length > after.length ? before : after
  const isOneSided = start + fromEnd === shorter
  const shift = isOneSided ? countToLineStart(longer, start, longer.length - fromEnd) : 0
  return {
    start: start - shift,
    removedEnd: before.length - fromEnd - shift,
    addedEnd: after.length - fromEnd - shift
  }
}

/** How far the part can move back over equal text until it begins a line. */
function countToLineStart(text: string, start: number, end: number): number {
  if (!text.slice(start, end).includes("\n")) return 0
  let shift = 0
  while (shift < start) {
    const before = text[start - shift - 1]
    if (before === "\n" || before !== text[end - shift - 1]) break
    shift++
  }
  return shift
}

function countSame(
  one: string,
  other: string,
  at: (text: string, index: number) => string | undefined
): number {
  const longest = Math.min(one.length, other.length)
  let count = 0
  while (count < longest && at(one, count) === at(other, count)) count++
  return count
}

function countUntil(text: string, searched: string, end: number): number {
  let count = 0
  for (let at = text.indexOf(searched); at >= 0 && at < end; at = text.indexOf(searched, at + 1)) {
    count++
  }
  return count
}

function findNth(text: string, searched: string, nth: number): number {
  let at = text.indexOf(searched)
  for (let left = nth; left > 0 && at >= 0; left--) at = text.indexOf(searched, at + 1)
  return at
}
