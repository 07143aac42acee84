/*
 * Turns a label's source into lines that fit a width, together with the sizes needed to place
 * them. The source is first read into styled runs, one list for each line it asks for; each of
 * these is then broken further where it is wider than the limit. Widths are taken from the
 * finished lines, after trimming and joining. An empty source has no lines and no height, whereas
 * a source of blanks still takes up one line.
 */
import type { MeasuredLabel, TextLine, TextRun } from "./Label.ts"
import { readLabel } from "./readLabel.ts"
import type { TextMeasurer } from "./TextMeasurer.ts"

export interface LabelOptions {
  readonly measurer: TextMeasurer
  /** Of the font. */
  readonly size: number
  /** Lines are broken at this width. */
  readonly limit?: number
  /** Bits of `TextStyle` that the whole label has. */
  readonly style?: number
}

/** Where a line may be broken: after blanks and hyphens, and around letters that stand without blanks. */
const words =
  /[^\S\u00a0]+|[\u2e80-\u9fff\uac00-\ud7a3\uf900-\ufaff\uff00-\uffef][\u3001\u3002\uff0c\uff0e\uff1a\uff1b\uff01\uff1f\u300d\u300f\uff09]*|(?:[^\s\u2e80-\u9fff\uac00-\ud7a3\uf900-\ufaff\uff00-\uffef-]|\u00a0)+-*|-+/gu
const lineHeightFactor = 1.4

/** Reads a label, breaks it into lines and measures them. */
export function measureLabel(source: string, options: LabelOptions): MeasuredLabel {
  const { measurer, size, limit = Number.POSITIVE_INFINITY, style = 0 } = options
  // Both parts count, because text after an icon may have been joined to the icon's run.
  const widthOf = (run: TextRun) =>
    (run.icon ? size * 1.25 : 0) + (run.text ? measurer(run.text, size, run.style) : 0)
  const lines: TextLine[] = []
  const widths: number[] = []
  if (source) {
    for (const line of readLabel(source)) {
      const styled = style ? line.map((run) => ({ ...run, style: run.style | style })) : line
      for (const part of breakLine(styled, limit, widthOf)) {
        lines.push(part)
        widths.push(part.reduce((sum, run) => sum + widthOf(run), 0))
      }
    }
  }
  const lineHeight = size * lineHeightFactor
  return {
    lines,
    widths,
    width: widths.reduce((widest, width) => Math.max(widest, width), 0),
    height: lines.length * lineHeight,
    lineHeight,
    size
  }
}

function breakLine(
  line: TextLine,
  limit: number,
  widthOf: (run: TextRun) => number
): readonly TextLine[] {
  const whole = trimLine(line)
  // Without a limit this holds for every line, so only explicit breaks part the text.
  if (whole.reduce((sum, run) => sum + widthOf(run), 0) <= limit) return [whole]
  const lines: TextRun[][] = [[]]
  // The room left on the current line. As long as it equals `limit`, nothing that has a width
  // stands there, which the checks below rely on.
  let left = limit
  const take = (run: TextRun, width: number) => {
    const current = lines.at(-1)!
    const last = current.at(-1)
    if (last && last.style === run.style && !run.icon) {
      // A copy, since the run may belong to the line that was passed in.
      current[current.length - 1] = { ...last, text: last.text + run.text }
    } else {
      current.push(run)
    }
    left -= width
  }
  const startLine = () => {
    lines.push([])
    left = limit
  }
  for (const run of whole) {
    if (run.icon) {
      if (widthOf(run) > left && left < limit) startLine()
      take(run, widthOf(run))
    }
    // Each run is split by itself, so a line can also break inside a word where its style changes.
    for (const [word] of run.text.matchAll(words)) {
      const piece = { text: word, style: run.style }
      const width = widthOf(piece)
      const isBlank = !word.trim()
      // With a limit of 100, "alpha" of 50 and a blank of 6 leave 44, so "beta" of 48 starts a new
      // line. A blank that runs over stays and is trimmed at the end.
      if (width > left && !isBlank && left < limit) startLine()
      if (isBlank && left === limit) continue
      if (width <= limit) take(piece, width)
      // A word that no line holds is broken anywhere.
      else {
        for (const part of cutWord(piece, limit, widthOf)) {
          if (left < limit) startLine()
          take(part, widthOf(part))
        }
      }
    }
  }
  return lines.map(trimLine).filter((part, index) => part.length > 0 || index === 0)
}

/** Pieces of a word as long as a line holds. */
function cutWord(run: TextRun, limit: number, widthOf: (run: TextRun) => number): TextRun[] {
  const parts: TextRun[] = []
  // Letters keep their accents.
  const letters = run.text.match(/\P{M}\p{M}*/gu) ?? [run.text]
  // An average only: 30 letters of 300 units at a limit of 95 give pieces of 9, 9, 9 and 3
  // letters, and a piece of wide letters can exceed the limit. At least one letter is taken, or
  // the loop would not advance.
  const average = widthOf(run) / letters.length
  const count = Math.max(1, Math.floor(limit / average))
  for (let start = 0; start < letters.length; start += count) {
    parts.push({ text: letters.slice(start, start + count).join(""), style: run.style })
  }
  return parts
}

/**
 * Drops outer runs that are only blanks, but stops at an icon, so the blank between an icon and
 * its text survives.
 */
function trimLine(line: TextLine): TextLine {
  const runs = [...line]
  while (runs.length > 0 && !runs[0]!.icon) {
    const text = runs[0]!.text.trimStart()
    if (text) {
      runs[0] = { ...runs[0]!, text }
      break
    }
    runs.shift()
  }
  while (runs.length > 0) {
    const last = runs.at(-1)!
    const text = last.text.trimEnd()
    if (text || last.icon) {
      runs[runs.length - 1] = { ...last, text }
      break
    }
    runs.pop()
  }
  return runs
}
