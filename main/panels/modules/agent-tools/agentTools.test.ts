/*
 * Checks three small rules behind the agent's tools and the modules' commands: how text is cut to
 * a limit, which flag a tool's name calls for, and what a command resolver does with input that
 * its query cannot decode.
 */
import { Effect, Schema } from "effect"
import { expect, it } from "vitest"
import { clampUtf16 } from "#shared/helpers/values/clampUtf16.ts"
import { defineOskaModuleCommandResolver } from "../commands/defineOskaModuleCommandResolver.ts"
import { countingModule } from "../fixtures/countingModule.ts"
import { flagForTool } from "./flagForTool.ts"

// The emoji takes two UTF-16 units. At limit 3 only its first half would fit, so all of it goes
// and "ab" stays; at limit 4 it fits exactly.
it.each([
  { text: "ab😀", limit: 3, kept: "ab" },
  { text: "ab😀", limit: 4, kept: "ab😀" },
  { text: "ab😀c", limit: 4, kept: "ab😀" },
  { text: "ab😀", limit: 0, kept: "" }
])("cuts $text at $limit without splitting a character", ({ text, limit, kept }) => {
  expect(clampUtf16(text, limit)).toBe(kept)
})

// The name is split at its first dot, so "files.open.all" is the tool "open.all" and not the
// exempt "list". "toString" is found on every plain object but is no rule of its own, and a name
// with no dot, or with nothing before it, has no module.
it.each([
  { tool: "browser.open", flag: "agent_browser" },
  { tool: "files.open.all", flag: "agent_files" },
  { tool: "files.list", flag: null },
  { tool: "git.status", flag: null },
  { tool: "toString.call", flag: null },
  { tool: "browser", flag: null },
  { tool: ".open", flag: null }
])("$tool needs the flag $flag", ({ tool, flag }) => {
  const rules = { browser: "agent_browser", files: { flag: "agent_files", exemptTools: ["list"] } }
  expect(flagForTool(tool, rules)).toBe(flag)
})

it("offers no command for what the query does not know", async () => {
  const query = { id: "uri", input: Schema.Struct({ url: Schema.URLFromString }) }
  const { resolve } = defineOskaModuleCommandResolver(countingModule, query, ({ url }) =>
    Effect.succeed([{ commandId: "never" as never, input: url.host, primary: true }])
  )
  expect(await Effect.runPromise(resolve({ url: "https://a.test/b" }))).toMatchObject([
    { input: "a.test" }
  ])
  // Input that does not decode gives an empty list and no failure, so one query can be put to many
  // modules.
  expect(await Effect.runPromise(resolve({ url: 1 }))).toEqual([])
})
