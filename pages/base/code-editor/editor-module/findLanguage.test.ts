/*
 * Checks that a file's name, or else its first line, leads to the right language id. A small list
 * stands in for the component's languages, and the fallback ones are registered into it before
 * each lookup.
 */
import { expect, it } from "vitest"
import { findLanguage } from "./findLanguage.ts"
import { registerFallbackLanguages } from "./registerFallbackLanguages.ts"

interface Language {
  readonly id: string
  readonly extensions?: string[]
  readonly filenames?: string[]
  readonly firstLine?: string
}

function someLanguages(): { getLanguages: () => Language[]; register: (one: Language) => void } {
  // `view.blade.php` ends with both `.php` (4) and `.blade.php` (10); the longer ending wins.
  const known: Language[] = [
    { id: "typescript", extensions: [".ts", ".tsx"] },
    { id: "php", extensions: [".php"] },
    { id: "blade", extensions: [".blade.php"] },
    { id: "dockerfile", filenames: ["Dockerfile"] },
    { id: "python", extensions: [".py"], firstLine: "^#!/.*\\bpython" }
  ]
  return { getLanguages: () => known, register: (one) => known.push(one) }
}

// `.tsx` belongs to `typescript` and to the fallback `tsx`. Both match with size 4, and the one
// registered later is met first and stays.
it.each([
  ["src/page.ts", "", "typescript"],
  ["src/page.TSX", "", "tsx"],
  ["view.blade.php", "", "blade"],
  ["server/dockerfile", "", "dockerfile"],
  ["bin/run", "#!/usr/bin/env python", "python"],
  ["notes", "Hello", "plaintext"]
])("%s is read as it should", (fileName, firstLine, language) => {
  const languages = someLanguages()
  registerFallbackLanguages({ languages })
  expect(findLanguage({ languages }, fileName, firstLine)).toBe(language)
})

it("registers a fallback language once", () => {
  const languages = someLanguages()
  registerFallbackLanguages({ languages })
  registerFallbackLanguages({ languages })
  expect(languages.getLanguages().filter(({ id }) => id === "jsx")).toHaveLength(1)
})
