import type { GrepCall } from "./readGrepOptions.ts"

/** What means the same in every kind of pattern. */
const PLAIN = /^[^\\.[\]*^$+?{}()|\n]+$/

/**
 * An expression for patterns that are nothing but text: the emulator's own ones take minutes for a gigabyte. Null
 * for all others.
 */
export function findPlainText({ patterns, selection }: GrepCall): RegExp | null {
  const isCaseFolded = /^(?:-[iy]|--ignore-case)$/
  const isPlain =
    patterns.every((pattern) => PLAIN.test(pattern)) &&
    selection.every(
      (option) => isCaseFolded.test(option) || /^-[EFGP]$|-regexp$|^--fixed/.test(option)
    ) &&
    !selection.some((option) => /^--(?:word|line)/.test(option))
  if (!isPlain) return null
  const isFolded = selection.some((option) => isCaseFolded.test(option))
  return new RegExp(patterns.join("|"), isFolded ? "giu" : "gu")
}
