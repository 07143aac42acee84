/*
 * Checks that codes of symbol faces become characters that ordinary fonts have. Some codes are
 * moved up by 0xf000 and must be found all the same.
 */
import { expect, it } from "vitest"
import { symbolCharacters } from "./symbolCharacters.ts"

// MT Extra has no sign for "z", which must come back unchanged.
it.each([
  { face: "Symbol", codes: "a\u00e5\uf06d", shown: "α∑μ" },
  { face: "Wingdings", codes: "J\u0081\u00fc\uf06c", shown: "☺①✓●" },
  { face: "Wingdings 2", codes: "\uf097\uf0a2P", shown: "•■✓" },
  { face: "Wingdings 3", codes: "\uf07d\u00f0\uf0c3", shown: "▶⇩↑" },
  { face: "Webdings", codes: "ag\uf034\u00d9", shown: "✔■▶☁" },
  { face: "Monotype Sorts", codes: "4nv\uf075\u00ac", shown: "✔■❖◆①" },
  { face: "MT Extra", codes: "L$z", shown: "⋯ˆz" }
])("shows the signs of $face in any font", ({ face, codes, shown }) => {
  expect(symbolCharacters(face, Array.from(codes))?.join("")).toBe(shown)
})
