/*
 * Checks which font rules come out of a list of names, one rule to a line.
 */
import { expect, it } from "vitest"
import { promptFontFaces } from "./promptFontFaces.ts"

it("names the files of a shipped family once, and none of another one", () => {
  // The second Carlito and the unknown family add no rules: four come from Carlito and two from
  // Oswald.
  const rules = promptFontFaces("Carlito\nCarlito\nNobody’s Font\nOswald").split("\n")
  expect(rules.map((rule) => /"([^"]*)";src.*weight:(\d+)/.exec(rule)?.slice(1).join(" "))).toEqual(
    [
      "presentation-prompt-Carlito 400",
      "presentation-prompt-Carlito 700",
      "presentation-prompt-Carlito 400",
      "presentation-prompt-Carlito 700",
      "presentation-prompt-Oswald 400",
      "presentation-prompt-Oswald 700"
    ]
  )
  expect(rules[3]).toMatch(/Bold_Italic.*font-style:italic/)
})
