/*
 * Checks the transition from the last launched version to 2.0.0, with and without traces of
 * earlier use.
 */
import { expect, it } from "vitest"
import { detectVersionTransition } from "./detectVersionTransition.ts"

it.each([
  {
    when: "the profile is new",
    last: null,
    prior: false,
    transition: { kind: "install", version: "2.0.0" }
  },
  { when: "an old version stored no number", last: null, prior: true, transition: null },
  { when: "nothing changed", last: "2.0.0", prior: true, transition: null },
  {
    when: "the version went back",
    last: "2.1.0",
    prior: true,
    transition: { kind: "update", fromVersion: "2.1.0", toVersion: "2.0.0" }
  }
])("$when", ({ last, prior, transition }) => {
  // Versions are compared for equality, not order, so going from 2.1.0 to 2.0.0 gives an update
  // like any other difference.
  expect(
    detectVersionTransition({
      currentVersion: "2.0.0",
      lastLaunchedVersion: last,
      profileHasPriorState: prior
    })
  ).toEqual(transition)
})
