import type { CloudProject } from "#shared/service/code/projects.ts"
import { normalizeRepoUrl } from "#shared/service/code/repositories/normalizeRepoUrl.ts"

// All machines draw the same picture for the same repositories: whatever changes here changes all of them.

export const CODE_PROJECT_AVATAR_GRID_SIZE = 7
const GRID_CELL_COUNT = CODE_PROJECT_AVATAR_GRID_SIZE ** 2

const PALETTE: readonly string[] = [
  "#1b5e4b",
  "#3f8f74",
  "#8cc3a7",
  "#f2cf63",
  "#e39a3b",
  "#d4674a",
  "#b14a6c",
  "#7560ad",
  "#4b80b4",
  "#94c4dc"
]
/** So many of them at most in one avatar. */
const COLOR_COUNT = 3
export const DEFAULT_COLOR = "#8b959b"

interface AvatarCell {
  readonly row: number
  readonly column: number
  readonly positionKey: string
  readonly color: string
}

/** One sequence of numbers: first the colours, then the cells from the first row on. */
export function createCodeProjectAvatarCells(
  seed: string,
  palette: readonly string[] = PALETTE
): readonly AvatarCell[] {
  const random = createSeededRandom(hashSeed(seed))
  const colors = selectColors(palette, random)
  return Array.from({ length: GRID_CELL_COUNT }, (_, index) => {
    const row = Math.floor(index / CODE_PROJECT_AVATAR_GRID_SIZE)
    const column = index % CODE_PROJECT_AVATAR_GRID_SIZE
    const color = colors[Math.floor(random() * colors.length)] ?? DEFAULT_COLOR
    return { row, column, positionKey: `${row}-${column}`, color }
  })
}

/** In whatever order they stand, and however their addresses are written. */
export const getCodeProjectAvatarSeed = (repositories: CloudProject["repositories"]): string =>
  repositories
    .map((repository) => {
      if ("directoryPath" in repository) return repository.directoryPath
      const { repoUrl, provider } = repository
      return normalizeRepoUrl(repoUrl, { gitProvider: provider }) ?? repoUrl
    })
    .toSorted()
    .join("\n")

/** Shuffles a copy of the palette, and takes the first ones. */
function selectColors(palette: readonly string[], random: () => number): readonly string[] {
  const colors = [...palette]
  for (let last = colors.length - 1; last > 0; last--) {
    const drawn = Math.floor(random() * (last + 1))
    const color = colors[last]!
    colors[last] = colors[drawn]!
    colors[drawn] = color
  }
  return colors.slice(0, COLOR_COUNT)
}

/** Mulberry32: fractions from 0 up to, but not including, 1. */
export function createSeededRandom(seed: number): () => number {
  let state = seed
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let value = Math.imul(state ^ (state >>> 15), state | 1)
    value = (value + Math.imul(value ^ (value >>> 7), value | 61)) ^ value
    return ((value ^ (value >>> 14)) >>> 0) / 2 ** 32
  }
}

/** FNV-1a, mixed once more: addresses often differ in their last letters only. */
function hashSeed(text: string): number {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  }
  hash = Math.imul(hash ^ (hash >>> 16), 0x85ebca6b)
  hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35)
  return hash ^ (hash >>> 16)
}
