/*
 * Pins down which finding startHere picks and the wording that fixSessionPrompt produces. The
 * findings come from aFinding, and a case overrides just the fields it is about. The expected ids
 * and texts therefore rest on that example's defaults too, and a change there can break them.
 */
import { expect, it } from "vitest"
import { aFinding } from "../examples/aFinding.ts"
import { fixSessionPrompt } from "./fixSessionPrompt.ts"
import { startHere } from "./startHere.ts"

// In the second case "above" has the most sessions, 9, and still loses, because the layer is
// compared before the count; "often" then beats "rare" by 2 to 1. In the last case severity
// outweighs the count, 1 session against 9.
it.each([
  { when: "nothing was found", findings: [], first: undefined },
  {
    when: "all are small: the deepest, and of those the one that was seen most",
    findings: [
      aFinding({ id: "above", severity: "low", layer: "context", sessionCount: 9 }),
      aFinding({ id: "rare", severity: "low", sessionCount: 1 }),
      aFinding({ id: "often", severity: "low", sessionCount: 2 })
    ],
    first: "often"
  },
  {
    when: "one among many small ones matters, whatever it concerns",
    findings: [
      aFinding({ id: "deep", severity: "low", layer: "codebase" }),
      aFinding({ id: "matters", layer: "interaction" })
    ],
    first: "matters"
  },
  {
    when: "two lie equally deep: the graver",
    findings: [
      aFinding({ id: "often", sessionCount: 9 }),
      aFinding({ id: "grave", severity: "high", sessionCount: 1 })
    ],
    first: "grave"
  }
])("begins where $when", ({ findings, first }) => {
  // The optional chain turns the null for an empty list into the undefined that the first case
  // expects.
  expect(startHere(findings)?.id).toBe(first)
})

it("asks an agent for all that is known", () => {
  // A line break inside a quote has to become a space, and both a null title and a null session
  // have to leave the bare quote.
  const evidence = [
    { quote: "npm test\ntakes long", session: { ...aFinding().evidence[0]!.session! } },
    { quote: "Wait", session: { ...aFinding().evidence[0]!.session!, title: null } },
    { quote: "Again", session: null }
  ]
  expect(fixSessionPrompt(aFinding({ evidence })))
    .toBe(`Let the tools do their part: Tests run for minutes.

Sporle found this in 4 of my recent sessions: Agents wait for all tests after each small change.

They know no way to run only those of one folder.

What it saw:
- "npm test takes long" (session "Round the prices")
- "Wait"
- "Again"

Goal: Run the tests of what has changed.

A starting point, which you may improve on:
- Add a script that takes a folder

Done when: A small change is tested within ten seconds.

Check the claim against the code first and tell me if it does not hold. Prefer a deterministic fix, such as a lint rule, a test or a script, over an instruction.`)
})

it("leaves out what a finding doesn't say", () => {
  // The goal stays because fix.summary is kept.
  const fix = { ...aFinding().fix, steps: [], doneWhen: "" }
  const text = fixSessionPrompt(aFinding({ details: "", evidence: [], fix }))
  // An omitted block that left its blank line behind would show up here as an extra or shifted
  // entry.
  expect(text.split("\n\n").map((block) => block.slice(0, 12))).toEqual([
    "Let the tool",
    "Sporle found",
    "Goal: Run th",
    "Check the cl"
  ])
})
