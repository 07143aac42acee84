import { FULL_FOLDING, type NameFolding } from "#shared/desktop/files-layer/MountedRoot.ts"

/** Gives how a folder compares its names; undefined while nobody knows. */
export type FoldingIn = (diskFolder: string) => NameFolding | undefined

/** The same text for all spellings that name one entry. */
export function foldName(name: string, folding: NameFolding): string {
  // Plain letters have one form only, and nearly all names consist of them.
  if (isAscii(name)) return folding.isCaseFolded ? name.toLowerCase() : name
  const composed = folding.isNormalizationFolded ? name.normalize("NFD") : name
  return folding.isCaseFolded ? Array.from(composed, foldLetter).join("") : composed
}

/** The same for all spellings that may name one entry on any disk. */
export const foldFully = (name: string): string => foldName(name, FULL_FOLDING)

export function isSameName(left: string, right: string, folding: NameFolding): boolean {
  return left === right || foldName(left, folding) === foldName(right, folding)
}

/** Another spelling of the name under one rule of folding; null when there is none. */
export function respell(name: string, rule: keyof NameFolding): string | null {
  const other = rule === "isCaseFolded" ? Array.from(name, switchCase).join("") : reform(name)
  return other === name ? null : other
}

function reform(name: string): string {
  const decomposed = name.normalize("NFD")
  return decomposed === name ? name.normalize("NFC") : decomposed
}

/** Letter by letter, as disks do: "ß" is not "ss", and a sigma at a word's end is still a sigma. */
function foldLetter(letter: string): string {
  const upper = keepLength(letter, letter.toUpperCase())
  return keepLength(upper, upper.toLowerCase())
}

function switchCase(letter: string): string {
  const upper = keepLength(letter, letter.toUpperCase())
  return upper === letter ? keepLength(letter, letter.toLowerCase()) : upper
}

function keepLength(letter: string, other: string): string {
  return other.length === letter.length ? other : letter
}

function isAscii(name: string): boolean {
  // oxlint-disable-next-line no-control-regex
  return /^[\u0000-\u007f]*$/.test(name)
}
