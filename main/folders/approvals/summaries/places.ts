/*
 * Turns disk paths of folders into places that a prompt can show, and folds several folders into
 * the nearest one that holds them. The function from createToPlace carries the home path, so its
 * callers pass nothing but a folder.
 */
import type { ChangePlace, ChangePlaces } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { isCanonicalPathAtOrUnder, rulesOf } from "../../mount-paths/index.ts"
import { toShownPath } from "./shownText.ts"

export type ToPlace = (folder: string) => ChangePlace

export function createToPlace(homeRealPath: string): ToPlace {
  return (folder) => ({
    displayPath: toShownPath(folder, homeRealPath),
    kind: toPlaceKind(folder, homeRealPath)
  })
}

export function toPlaceKind(folder: string, homeRealPath: string): ChangePlace["kind"] {
  if (!isCanonicalPathAtOrUnder(folder, homeRealPath)) return "folder"
  const way = rulesOf(homeRealPath).relative(homeRealPath, folder)
  if (way === "") return "home"
  return way === "Desktop" ? "desktop" : "folder"
}

/** Several folders as the one that holds them all. */
export function toPlaces(folders: readonly string[], toPlace: ToPlace): ChangePlaces {
  const distinct = new Set(folders)
  const [first = "/", ...others] = distinct
  let holder = first
  for (const folder of others) {
    // Climbs until the holder contains this folder too: Work/a and Work/b end at Work. A root is
    // its own parent, which would otherwise loop forever.
    while (!isCanonicalPathAtOrUnder(folder, holder)) {
      const above = rulesOf(holder).dirname(holder)
      // Two drives have nothing in common.
      if (above === holder) break
      holder = above
    }
  }
  return { ...toPlace(holder), folderCount: distinct.size }
}
