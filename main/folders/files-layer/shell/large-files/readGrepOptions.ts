/** A call of `grep`, taken apart into what it looks for and what it prints. */
export interface GrepCall {
  readonly patterns: readonly string[]
  /** How the patterns are meant. */
  readonly selection: readonly string[]
  /** All options but the patterns. */
  readonly options: readonly string[]
  readonly operands: readonly string[]
  readonly prints: ReadonlySet<GrepPrint>
  /**
   * Infinity without `-m`, so that comparing with it needs no special case.
   */
  readonly maxCount: number
  /** Lines around those that are found. */
  readonly before: number
  readonly after: number
}

const PRINTS = {
  c: "count",
  count: "count",
  l: "names",
  "files-with-matches": "names",
  L: "otherNames",
  "files-without-match": "otherNames",
  q: "nothing",
  quiet: "nothing",
  silent: "nothing",
  o: "matches",
  "only-matching": "matches",
  n: "numbers",
  "line-number": "numbers",
  H: "file",
  "with-filename": "file",
  h: "noFile",
  "no-filename": "noFile"
} as const
type GrepPrint = (typeof PRINTS)[keyof typeof PRINTS]

const SELECTIONS =
  /^(?:[EFGPivwxy]|(?:extended|basic|perl)-regexp|fixed-strings|ignore-case|invert-match|(?:word|line)-regexp)$/
/** They change nothing about a single file of text. */
const IGNORED = /^(?:[sarRI]|no-messages|text|recursive|colou?r)$/
/** `-inA3` is `-i -n -A 3`. */
const CLUSTER = /^([^efmABC]*)(?:([efmABC])(.*))?$/s

/** Null for what only the command itself understands. */
export function readGrepOptions(args: readonly string[]): GrepCall | null {
  const patterns: string[] = []
  const selection: string[] = []
  const options: string[] = []
  const operands: string[] = []
  const prints = new Set<GrepPrint>()
  // The loop below and `take` draw from this one queue. That is how an option gets the next word
  // as its value and the loop doesn't see that word again.
  const waiting = [...args]
  let [maxCount, before, after] = [Number.POSITIVE_INFINITY, 0, 0]

  /** False for an option that is not known here. */
  function take(name: string, value?: string): boolean {
    if (/^(?:e|regexp)$/.test(name)) {
      // `-ex` and `--regexp=x` bring their value along, `-e x` takes the next word, and `-e` at
      // the very end gives an empty pattern.
      patterns.push(value ?? waiting.shift() ?? "")
      return true
    }
    const isKept = SELECTIONS.test(name)
    if (/^(?:[mABC]|max-count|(?:after-|before-)?context)$/.test(name)) {
      // A missing value or one that isn't a number becomes NaN. That is not >= 0, so `take` gives
      // false and the whole call goes back as null.
      const count = Number(value ?? waiting.shift())
      if (name.startsWith("m")) maxCount = count
      if (/^(?:C|A|after-context|context)$/.test(name)) after = count
      if (/^(?:C|B|before-context|context)$/.test(name)) before = count
      // The value is attached to make one word, `-A 3` becoming `-A3`, so the list can be passed
      // on in front of other arguments.
      options.push(name.length === 1 ? `-${name}${count}` : `--${name}=${count}`)
      return count >= 0
    }
    if (isKept) selection.push(name.length === 1 ? `-${name}` : `--${name}`)
    else if (Object.hasOwn(PRINTS, name)) prints.add(PRINTS[name as keyof typeof PRINTS])
    else if (!IGNORED.test(name)) return false
    // Ignored options are kept here too: they make no difference to a search in one file, but the
    // original still needs them, such as `-r`.
    options.push(name.length === 1 ? `-${name}` : `--${name}`)
    return true
  }

  for (let word = waiting.shift(); word !== undefined; word = waiting.shift()) {
    const [, name, value] = /^--([^=]+)(?:=(.*))?$/s.exec(word) ?? []
    // A lone `-` doesn't match and ends up among the operands.
    const cluster = /^-[^-]/.test(word) ? CLUSTER.exec(word.slice(1)) : null
    if (word === "--") operands.push(...waiting.splice(0))
    else if (name !== undefined) {
      if (!take(name, value)) return null
    } else if (cluster) {
      const [, flags = "", option, rest] = cluster
      if (!Array.from(flags).every((flag) => take(flag))) return null
      // In `-A3` the rest is the value. In `-A 3` the rest is empty and has to become undefined,
      // or `take` would use "" and not fetch the next word.
      if (option !== undefined && !take(option, rest || undefined)) return null
    } else operands.push(word)
  }
  // Only known after the last word, since `-e` may come behind the operands. `grep two a b` gives
  // the pattern "two" and the operands a and b.
  if (patterns.length === 0) patterns.push(operands.shift() ?? "")
  return { patterns, selection, options, operands, prints, maxCount, before, after }
}
