/*
 * Reads the source of a radar chart by stepping through its tokens with one shared position,
 * `next`. Small helpers look at, skip or demand the next token, and the main loop picks axes,
 * curves and options by their leading word. Curves are only collected at first. Once the tokens
 * are used up, their values are put in the order of the axes and checked against the limits.
 */
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readNumber } from "../../source/readNumber.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { SourceScanner } from "../../source/SourceScanner.ts"
import { readRadarTokens } from "./radarTokens.ts"

export interface RadarCurve {
  readonly name: string
  /** One for each axis. */
  readonly values: readonly number[]
}

export interface Radar extends DiagramTexts {
  readonly axes: readonly string[]
  readonly curves: readonly RadarCurve[]
  readonly min: number
  /**
   * Undefined unless the source sets it. No upper limit is checked then, and the renderer takes
   * the highest value instead.
   */
  readonly max: number | undefined
  /**
   * Whole and from 1 to 20: a written 0.4 rounds to 0 and is raised to 1, and 50 is cut to 20. The
   * renderer divides by it, so it must not be 0.
   */
  readonly ticks: number
  readonly isRound: boolean
  readonly hasLegend: boolean
}

const titleLine = /^[^\S\n]*title[^\S\n]+([^\n]*)$/m

export function parseRadar(source: PreparedSource): Radar {
  const { rest, texts } = readTexts(source)
  // A title is any text, so it goes before the words are told apart.
  const heading = titleLine.exec(rest)?.[1]?.trim() ?? source.title
  // The match stops short of the line break, so the other lines keep their line numbers.
  const scanner = new SourceScanner(rest.replace(titleLine, ""))
  const tokens = readRadarTokens(scanner)
  const axes: { readonly id: string; readonly label: string }[] = []
  const written: {
    readonly name: string
    readonly entries: readonly Entry[]
    readonly at: number
  }[] = []
  const options = {
    min: 0,
    max: undefined as number | undefined,
    ticks: 5,
    isRound: true,
    hasLegend: true
  }
  let next = 0

  const peek = () => tokens[next]
  // Past the last token the error points to the end of the text.
  const fail = (sentence: string) => scanner.error(sentence, peek()?.at ?? scanner.text.length)
  // Steps over the next token only if it is one of these. A quoted text does not count, so a "}"
  // in quotes closes nothing.
  const skip = (...texts: readonly string[]): boolean => {
    const isThere = texts.includes(peek()?.text ?? "") && peek()?.type !== "text"
    if (isThere) next++
    return isThere
  }
  const skipBreaks = () => {
    while (peek()?.type === "break") next++
  }
  const take = (type: string, what: string): string => {
    const token = peek()
    if (token?.type !== type) throw fail(`Here ${what} belongs.`)
    next++
    return token.text
  }
  const takeNumber = (): number => {
    const value = readNumber(take("number", "a number"))
    // `take` has already moved on, so the error points to the token after the number, which is why
    // it says "before this".
    if (value === undefined) throw fail("The number before this is too large.")
    return value
  }
  // `a["Speed"]` has the id a and the label Speed; a bare `a` is its own label.
  const takeNamed = () => {
    const id = take("name", "a name")
    if (!skip("[")) return { id, label: id }
    const label = peek()?.type === "text" ? take("text", "a text") : take("name", "a text")
    if (!skip("]")) throw fail('Here "]" belongs.')
    return { id, label }
  }

  skipBreaks()
  skip("radar-beta:", "radar-beta", "radar")
  for (skipBreaks(); next < tokens.length; skipBreaks()) {
    if (skip("axis")) {
      do axes.push(takeNamed())
      while (skip(","))
    } else if (skip("curve")) {
      do {
        // Kept for the errors below, which are found only after this token is long passed.
        const at = peek()?.at ?? 0
        written.push({ name: takeNamed().label, entries: takeEntries(), at })
      } while (skip(","))
    } else if (skip("showLegend"))
      options.hasLegend = take("boolean", '"true" or "false"') === "true"
    else if (skip("graticule"))
      options.isRound = take("graticule", '"circle" or "polygon"') === "circle"
    else if (skip("ticks")) options.ticks = Math.max(1, Math.min(20, Math.round(takeNumber())))
    else if (skip("max")) options.max = takeNumber()
    else if (skip("min")) options.min = takeNumber()
    else if (!skip(",")) throw fail("This is neither an axis nor a curve.")
  }

  // Waits until all is read, as axes, "min" and "max" may stand after the curves.
  const curves = written.map(({ name, entries, at }): RadarCurve => {
    const values = axes.map(({ id }, index) => {
      // With the axes a and b, `{b: 4, a: 3}` and `{3, 4}` both give [3, 4]. An entry that names
      // another axis does not fill a place by its position.
      const named = entries.find(({ axis }) => axis === id)
      return (named ?? (entries[index]?.axis === undefined ? entries[index] : undefined))?.value
    })
    if (values.includes(undefined))
      throw scanner.error("This curve needs a value for each axis.", at)
    const beyond = values.find(
      (value) => value! < options.min || value! > (options.max ?? Number.POSITIVE_INFINITY)
    )
    // Compared with undefined because 0 can itself be the value outside, as with a "min" of 1.
    if (beyond !== undefined) throw scanner.error(`${beyond} lies outside of "min" and "max".`, at)
    return { name, values: values as number[] }
  })
  return {
    ...texts(heading),
    curves,
    ...options,
    axes: axes.map(({ label }) => label)
  }

  /** `{3, 4, 5}` in the order of the axes, or `{a: 3, b: 4}` by their names. */
  function takeEntries(): readonly Entry[] {
    if (!skip("{")) throw fail('Here "{" and the values belong.')
    const entries: Entry[] = []
    // A missing "}" cannot keep this running: at the end of the tokens `takeNumber` throws.
    for (skipBreaks(); !skip("}"); skipBreaks()) {
      const axis = peek()?.type === "name" ? take("name", "a name") : undefined
      // The colon may be missing, like the comma below.
      if (axis) skip(":")
      entries.push({ axis, value: takeNumber() })
      skipBreaks()
      skip(",")
    }
    return entries
  }
}

interface Entry {
  /**
   * Undefined for a value that counts by its position.
   */
  readonly axis: string | undefined
  readonly value: number
}
