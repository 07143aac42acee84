/*
 * Checks the catalogue as a whole: that the default keys do not collide, that ids are unique and
 * that every name has its text. The first tests share one composed catalogue, and the last
 * composes a small list of its own to pin down how duplicates are treated.
 */
import { expect, it } from "vitest"
import texts from "../en.json" with { type: "json" }
import { validateSivoKeybindingPolicy } from "../keymap.ts"
import { SIVO_KEYBINDING_PLATFORMS } from "../modifiers.ts"
import { SIVO_RESERVED_ACTIONS, SIVO_SYSTEM_KEYBINDINGS } from "../takenKeyNames.ts"
import { sivoLockedSystemKeybinding } from "../takenKeys.ts"
import { appCommands } from "./appCommands.ts"
import { composeSivoKeybindings, SHARED_COMMANDS } from "./composeKeybindings.ts"
import { globalCommands } from "./globalCommands.ts"

/**
 * Global commands are not part of `SHARED_COMMANDS`. They are added because they contend for keys
 * with every other command.
 */
const allCommands = [...SHARED_COMMANDS, ...Object.values(globalCommands)]
const { keybindings, duplicateIds } = composeSivoKeybindings(allCommands)

// Each platform gives two cases, since defaults can differ by environment as well as by platform.
it.each(
  SIVO_KEYBINDING_PLATFORMS.flatMap((platform) => [
    { environment: "desktop" as const, platform },
    { environment: "web" as const, platform }
  ])
)("has keys of its own for every command: $environment, $platform", (context) => {
  const policy = validateSivoKeybindingPolicy(keybindings, {}, context)
  expect(policy).toMatchObject({ valid: true })
  // The empty list only satisfies the type; an invalid policy has already failed the expectation
  // above.
  const locked = (policy.valid ? policy.assignments : []).filter(({ binding }) =>
    sivoLockedSystemKeybinding(binding, context.platform)
  )
  expect(locked).toEqual([])
})

it("names each command once, by the id that it is reached by", () => {
  expect(duplicateIds).toEqual([])
  expect(Object.values(appCommands).map(({ id }) => id)).toEqual(Object.keys(appCommands))
})

it("has an English text for everything that it names", () => {
  const { categories, reservedActions, systemShortcuts, ...labels } = texts.Keybindings
  // A command without a boundary yields its own label twice, which keeps `undefined` out of the
  // list.
  const named = allCommands.flatMap(({ label, boundary }) => [label, boundary?.label ?? label])
  expect(named.filter((label) => !(label in labels))).toEqual([])
  expect(allCommands.filter(({ category }) => !(category in categories))).toEqual([])
  // Arrays are compared in order, so the texts must follow the order of the names too.
  expect(Object.keys(reservedActions)).toEqual(SIVO_RESERVED_ACTIONS)
  expect(Object.keys(systemShortcuts)).toEqual(SIVO_SYSTEM_KEYBINDINGS)
})

it("replaces an earlier definition in its place and reports the id once", () => {
  const { newChat, closeTab, reload } = appCommands
  const laterChat = { ...newChat, label: "later" }
  // `newChat` comes three times, yet its id is reported once and the last definition stays.
  expect(composeSivoKeybindings([newChat, closeTab, laterChat, reload, laterChat])).toEqual({
    keybindings: new Map([
      ["newChat", laterChat],
      ["closeTab", closeTab],
      ["reload", reload]
    ]),
    duplicateIds: ["newChat"]
  })
})
