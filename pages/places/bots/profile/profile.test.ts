/*
 * Checks which problem a proposed bot name has, and which sentences tell what a bot may do with an
 * app.
 */
import { expect, it } from "vitest"
import type { AppAccess } from "#shared/records/bots/botAccess.ts"
import { nameProblemOf } from "./names.ts"
import { appLineOf, type AppLineWords } from "./settingsData.ts"

it.each([
  ["Fishmonger", null],
  ["  ", "empty"],
  ["oska ", "reserved"],
  [" POSTY", "taken"],
  ["Fish\u{200b}monger", "hidden"],
  ["# Rules", "invalid"],
  ["a".repeat(41), "invalid"]
])("judges %j as the name of a bot", (name, problem) => {
  // The third argument is left out, so the chief's name is judged as that of an ordinary bot.
  expect(nameProblemOf(name, ["Posty"])).toBe(problem)
})

const words: AppLineWords = {
  reads: "reads",
  readsCode: "reads code",
  // A bare join puts commas without spaces, so "asks delete,send" shows one sentence about two
  // tools, not two sentences.
  own: (tools) => `own ${tools.join()}`,
  asks: (tools) => `asks ${tools.join()}`,
  byMode: (mode, tools) => `${mode} ${tools.join()}`,
  noListedWrites: (mode) => `nothing ${mode}`,
  code: "code"
}
const app: AppAccess = {
  server: "gmail",
  name: "Gmail",
  level: "asks",
  onItsOwn: [{ name: "search", title: "search" }],
  asksFirst: [{ name: "delete", title: "delete" }],
  byMode: [{ name: "send", title: "send" }]
}
/**
 * Empties the tool lists but leaves the level at "asks", so only the server tells "nothing judge"
 * from "code".
 */
const none = { onItsOwn: [], asksFirst: [], byMode: [] }

it.each([
  [{}, "judge", "own search asks delete judge send"],
  // Nobody knows how it decides: then it is as if it asked.
  [{}, null, "own search asks delete,send"],
  [{ level: "reads" }, "judge", "reads"],
  [none, "judge", "nothing judge"],
  [{ ...none, server: "github" }, "judge", "code"]
] as const)("says what a bot may do with an app: %j, %s", (change, mode, line) => {
  expect(appLineOf({ ...app, ...change }, mode, words)).toBe(line)
})
