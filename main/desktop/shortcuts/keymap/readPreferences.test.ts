/*
 * Feeds stored preferences to `readPreferences` with the app's real commands and compares whole
 * results. The first test reads one value as Linux and as Windows; the second mixes readable and
 * broken entries.
 */
import { expect, it } from "vitest"
import { desktopCommands } from "./desktopCommands.ts"
import { readPreferences } from "./readPreferences.ts"

const alone = { type: "modifier", key: "rightCtrl" }
const chord = { type: "chord", key: "r", modifiers: ["ctrl", "alt"] }
const custom = (...bindings: object[]) => ({ state: "custom", bindings })
const off = (...bindings: object[]) => ({ state: "unbound", bindings })

it.each([
  ["a modifier alone", { whisper: custom(alone) }, {}],
  ["a modifier beside a chord", { whisper: off(alone, chord) }, { whisper: off(chord) }],
  ["one that is off", { whisper: off(alone) }, { whisper: { state: "unbound" } }],
  ["another command's", { newChat: custom(alone) }, { newChat: custom(alone) }]
])("on Linux, global commands lose modifiers alone: %s", (_, stored, onLinux) => {
  const read = (platform: "linux" | "windows") =>
    readPreferences(stored, { commands: desktopCommands, platform })
  // The Windows read must give the stored value back unchanged, so a row's last item tells only
  // what Linux makes of it.
  expect([read("linux"), read("windows")]).toEqual([onLinux, stored])
})

it("leaves out what cannot be read", () => {
  const host = { commands: desktopCommands, platform: "linux" } as const
  // A state that the schema does not know and a binding without a type cost only their own
  // entries; `newChat` beside them survives.
  const stored = { newChat: custom(chord), reload: { state: "lost" }, closeTab: custom({}) }
  expect(readPreferences(stored, host)).toEqual({ newChat: custom(chord) })
  expect(readPreferences("damaged", host)).toEqual({})
})
