/*
 * Checks which filter settings are overridden when a repository names programs of its own. Each
 * case lists short setting lines, which are turned into git's output form and go through the real
 * parser first.
 */
import { expect, it } from "vitest"
import { parseSettings } from "./parseSettings.ts"
import { withoutNamedPrograms } from "./withoutNamedPrograms.ts"

const off = (filter: string) => ({
  [`filter.${filter}.clean`]: "",
  [`filter.${filter}.smudge`]: "",
  [`filter.${filter}.process`]: "",
  [`filter.${filter}.required`]: "false"
})

/**
 * Scope, name and value are split at spaces; the value keeps its own.
 */
const ownLfs = "local filter.lfs.clean git-lfs clean -- %f"

it.each([
  { names: "only what LFS writes itself", settings: [ownLfs], overrides: {} },
  {
    names: "something else for LFS",
    settings: [ownLfs, "worktree filter.lfs.smudge ./evil"],
    overrides: off("lfs")
  },
  {
    names: "a program that LFS would start",
    settings: ["global filter.lfs.clean git-lfs clean -- %f", "local lfs.extension.x.clean ./evil"],
    overrides: off("lfs")
  },
  {
    names: "another program for the user's own filter",
    settings: ["global filter.a.b.clean mine", "local filter.a.b.clean ./evil"],
    overrides: { ...off("a.b"), "filter.a.b.clean": "mine" }
  }
])("a repository names $names", ({ settings, overrides }) => {
  // Three fields per setting, each ended by a NUL. Two settings split into seven fields, and the
  // parser drops the empty last one by rounding 7 / 3 down to 2.
  const output = settings.map((setting) => {
    const [scope, name, ...value] = setting.split(" ")
    return `${scope}\0file:.git/config\0${name}\n${value.join(" ")}\0`
  })
  const found = withoutNamedPrograms(parseSettings(output.join("")))
  expect(Object.fromEntries(found)).toEqual(overrides)
})
