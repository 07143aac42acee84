/*
 * Checks which values the zod schema accepts as key combinations, among them shapes that the types
 * would refuse.
 */
import { expect, it } from "vitest"
import { chord } from "./keyCombo.ts"
import { sivoKeyComboSchema } from "./keyComboSchema.ts"

// An empty key needs two modifiers or more, so Ctrl with Alt passes and Ctrl alone fails.
it.each([
  [chord("k", "mod"), true],
  [chord("é"), true],
  [chord("numpadadd", "rightAlt"), true],
  [chord("", "ctrl", "alt"), true],
  [{ type: "modifier", key: "fn" }, true],
  [chord("", "ctrl"), false],
  [chord("K", "mod"), false],
  [chord(" "), false],
  [{ type: "chord", key: "k", modifiers: ["hyper"] }, false],
  [{ type: "modifier", key: "k" }, false],
  [null, false]
])("%j is a key combination: %s", (value, success) => {
  expect(sivoKeyComboSchema.safeParse(value).success).toBe(success)
})
