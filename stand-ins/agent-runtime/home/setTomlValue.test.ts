/*
 * Checks that setTomlValue changes one value within the text and leaves the comments alone, and
 * that it falls back to writing the file anew where a change of one line can't give the wanted
 * settings.
 */
import { parse } from "smol-toml"
import { expect, it } from "vitest"
import { setTomlValue } from "./setTomlValue.ts"

/**
 * The key "limit" stands in two tables, so a search that ignored where a table ends could change
 * the wrong one.
 */
const file = `# Mine
telemetry = true

[worktrees]
# Disk is small.
limit = 3
[tools.read_file]
limit = 7
`

it.each([
  {
    when: "the key is there",
    path: ["worktrees", "limit"] as const,
    text: file,
    result: file.replace("limit = 3", "limit = 5")
  },
  {
    when: "the key is missing from its table",
    path: ["worktrees", "many"] as const,
    text: file,
    result: file.replace("[worktrees]", "[worktrees]\nmany = 5")
  },
  {
    when: "the table is missing",
    path: ["pull_requests", "many"] as const,
    text: file,
    result: `${file}\n[pull_requests]\nmany = 5`
  },
  {
    when: "it stands outside of all tables",
    path: [undefined, "telemetry"] as const,
    text: file,
    result: file.replace("telemetry = true", "telemetry = 5")
  },
  { when: "there is no file yet", path: [undefined, "a"] as const, text: "", result: "a = 5\n" }
])("keeps the notes around a value when $when", ({ path, text, result }) => {
  // Compares the exact text, so lost comments or moved lines fail too.
  expect(setTomlValue(text, path, 5)).toBe(result)
})

it("gives up the notes where the value is written in another way", () => {
  // No line reads [worktrees] here, so the edit adds such a table beside the inline one. That
  // doesn't parse, and the file is written anew; hence only the parsed values are compared.
  const text = "# Gone\nworktrees = { limit = 3,\n  auto = true }\ntelemetry = [\n 1 ]"
  expect(parse(setTomlValue(text, ["worktrees", "limit"], 5))).toEqual({
    worktrees: { limit: 5, auto: true },
    telemetry: [1]
  })
})
