/*
 * Checks that only an https address exactly one label below "apps.example" counts as an app.
 */
import { expect, it } from "vitest"
import { parseQuorvelAppEmbed } from "./parseQuorvelAppEmbed.ts"

// "clockapps.example" is cut to "cloc", and "cloc.apps.example" is not its host. "small.clock"
// fails for its dot.
it.each([
  ["https://clock.apps.example/face?dark=1", "clock"],
  ["https://clock.apps.example:444/", undefined],
  ["https://somebody@clock.apps.example/", undefined],
  ["http://clock.apps.example/", undefined],
  ["https://apps.example/", undefined],
  ["https://clockapps.example/", undefined],
  ["https://small.clock.apps.example/", undefined],
  ["clock.apps.example", undefined],
  [undefined, undefined]
])("%s is the app %s", (value, label) => {
  expect(parseQuorvelAppEmbed(value, "apps.example")?.label).toBe(label)
})
