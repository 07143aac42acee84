/*
 * Checks that calculation noise is dropped from numbers and from text, while thirds, tiny values,
 * version numbers and null stay unchanged.
 */
import { expect, it } from "vitest"
import { dropFloatNoise } from "./dropFloatNoise.ts"

it.each([
  [`${0.1 + 0.2} g for ${6 * 0.09} €`, "0.3 g for 0.54 €"],
  [0.1 + 0.2, 0.3],
  [`${1 / 3} and ${100 / 3}`, `${1 / 3} and ${100 / 3}`],
  [Math.PI, Math.PI],
  [1e-300, 1e-300],
  ["1.000000 m, version 1.2.3", "1.000000 m, version 1.2.3"],
  [null, null]
])("writes %s as %s", (value, written) => {
  expect(dropFloatNoise(value)).toBe(written)
})
