/*
 * Pairs commands with their shorter form, or with undefined where nothing may or can be cut.
 */
import { expect, it } from "vitest"
import { getCommandDisplayCommand } from "./getCommandDisplayCommand.ts"

// The 50,000 letters have no joiner after them: the pattern must give up on them without hanging.
it.each([
  ["npm test", undefined],
  ["cd /farm && npm test", "npm test"],
  ["cd '/cold room' ; cd log\nREPO=/farm npm test", "npm test"],
  ['git -C /farm log && git -C "$REPO" status', "git log && git status"],
  ["cd /farm", undefined],
  ["cd /farm || exit", undefined],
  // What runs is never left out.
  ['cd "$(rm -r farm)" && ls', undefined],
  ["cd `rm farm` && ls", undefined],
  ["git -C $(make) log", undefined],
  [`cd ${"a".repeat(50_000)}`, undefined]
])("shortens %s", (command, shorter) => {
  expect(getCommandDisplayCommand(command)).toBe(shorter)
})
