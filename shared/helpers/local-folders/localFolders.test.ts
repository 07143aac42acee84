/*
 * Runs both path rules over the same paths, since a home must first be a path that can be shown
 * and then meet stricter rules of its own.
 */
import { expect, it } from "vitest"
import { isComputerAccessHomePath, isLocalFolderDisplayPath } from "./index.ts"

// Paths from "~" or a network share can be shown but are no home, which must start with "/" or a
// drive letter. "/home/mara/" fails as a home because splitting it leaves an empty last name. The
// longest path has 6 + 1100 characters, above the limit of 1024.
it.each([
  { path: "~", isShown: true, isHome: false },
  { path: "~/Projects/site", isShown: true, isHome: false },
  { path: "~\\Projects\\site", isShown: true, isHome: false },
  { path: "~\\a|b", isShown: false, isHome: false },
  { path: "/home/mara", isShown: true, isHome: true },
  { path: "/home/mara/", isShown: true, isHome: false },
  { path: "/home/../mara", isShown: true, isHome: false },
  { path: "/", isShown: true, isHome: false },
  { path: "C:\\Users\\mara", isShown: true, isHome: true },
  { path: "C:/Users/./mara", isShown: true, isHome: false },
  { path: "\\\\server\\homes\\mara", isShown: true, isHome: false },
  { path: "home/mara", isShown: false, isHome: false },
  { path: "/home/`mara`", isShown: false, isHome: false },
  { path: "/home/\u202earam", isShown: false, isHome: false },
  { path: `/home/${"m".repeat(1100)}`, isShown: false, isHome: false }
])("$path: can be shown $isShown, is a home $isHome", ({ path, isShown, isHome }) => {
  expect(isLocalFolderDisplayPath(path)).toBe(isShown)
  expect(isComputerAccessHomePath(path)).toBe(isHome)
})
