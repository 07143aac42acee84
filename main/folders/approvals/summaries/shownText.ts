import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { toDisplayPath } from "../../folder-rules/index.ts"

const CUT_MARK = "…"

/** In characters. Longer ones push out of sight what else there is to decide on. */
const MAX_NAME_LENGTH = 60
const MAX_PATH_LENGTH = 90

/** Keeps both ends, and never splits a character. */
export function cutInMiddle(text: string, maxLength: number): string {
  // No text has more characters than code units.
  if (text.length <= maxLength) return text
  const characters = Array.from(text)
  if (characters.length <= maxLength) return text
  const kept = maxLength - CUT_MARK.length
  const start = Math.ceil(kept / 2)
  return [
    ...characters.slice(0, start),
    CUT_MARK,
    ...characters.slice(characters.length - (kept - start))
  ].join("")
}

export function toShownName(name: string): string {
  return cutInMiddle(showHiddenCharacters(name, "line"), MAX_NAME_LENGTH)
}

/** A path of the disk as people are shown it. */
export function toShownPath(diskPath: string, homeRealPath: string): string {
  return cutInMiddle(toVisiblePath(diskPath, homeRealPath), MAX_PATH_LENGTH)
}

/** Two paths may look the same once something is left out. */
export function isShownInFull(shownText: string): boolean {
  return !shownText.includes(CUT_MARK)
}

/** The whole path. */
export function toVisiblePath(diskPath: string, homeRealPath: string): string {
  return showHiddenCharacters(toDisplayPath(diskPath, homeRealPath), "line")
}
