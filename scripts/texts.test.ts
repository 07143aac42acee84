/*
 * Holds the English texts under `pages` and `shared` to three rules: one word for one thing, no
 * key in two files, and no use of `t.raw(` in the pages. Each test gathers the offenders as
 * readable lines and expects an empty list, so a failure names every one at once. The paths are
 * relative, so the tests must run from the root of the project.
 */
import { globSync, readFileSync } from "node:fs"
import { expect, it } from "vitest"

/** One word for one thing, in all that the app says in English. */
const rules = [
  { word: /'/, instead: "’" },
  { word: /\bthe agent\b/i, instead: "the assistant", except: "pages/places/agents/" },
  {
    word: /could not be loaded|did not load/,
    instead: "couldn’t be loaded"
  },
  { word: /\b(?:Reject|Decline)/, instead: "Deny" },
  // Git's own command has that word, and who searches for it finds the setting.
  { word: /(?<!git |, )worktree/i, instead: "copy" },
  { word: /\bshare a folder\b/i, instead: "add a folder" }
]

it("calls one thing by one name", () => {
  const paths = globSync("{pages,shared}/**/en.json").map((path) => path.replaceAll("\\", "/"))
  // An empty list of files would pass the check below, so a pattern that no longer matches has to
  // fail here.
  expect(paths.length).toBeGreaterThan(100)
  const faults = paths.flatMap((path) =>
    listTexts(JSON.parse(readFileSync(path, "utf8"))).flatMap((text) =>
      rules
        .filter(({ word, except }) => word.test(text) && !(except && path.startsWith(except)))
        .map(({ instead }) => `${path}: write “${instead}” in “${text}”`)
    )
  )
  expect(faults).toEqual([])
})

it("has each text in one file: of two the catalogue keeps one", () => {
  const places = new Map<string, string>()
  const twice = globSync("{pages,shared}/**/en.json").flatMap((path) =>
    listKeys(JSON.parse(readFileSync(path, "utf8"))).flatMap((key) => {
      const first = places.get(key)
      // Set after the lookup, so a third file with the same key is reported against the second.
      places.set(key, path)
      return first === undefined ? [] : [`${key} in ${first} and ${path}`]
    })
  )
  expect(twice).toEqual([])
})

it("reads no text as it was written: the built app has them compiled", () => {
  const paths = globSync("pages/**/*.{ts,tsx}", { exclude: ["**/node_modules"] })
  expect(paths.filter((path) => /\bt\.raw\(/.test(readFileSync(path, "utf8")))).toEqual([])
})

const listTexts = (texts: unknown): readonly string[] =>
  typeof texts === "string" ? [texts] : Object.values(texts as object).flatMap(listTexts)

/**
 * Nested keys are joined by dots: `{ a: { b: "x" } }` gives `a.b`.
 */
const listKeys = (texts: object): readonly string[] =>
  Object.entries(texts).flatMap(([key, value]) =>
    typeof value === "string" ? [key] : listKeys(value).map((rest) => `${key}.${rest}`)
  )
