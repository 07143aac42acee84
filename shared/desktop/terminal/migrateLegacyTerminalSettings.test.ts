/*
 * Pins down how terminal settings stored in the old form turn into today's. Palettes go through
 * their own converter first; then whole objects go through the migration, which gives either a
 * complete encoded result or null.
 */
import { expect, it } from "vitest"
import { migrateLegacyTerminalSettings, migratePalette } from "./migrateLegacyTerminalSettings.ts"

// What is no list of whole numbers from 0 to 0xffffff must come back untouched, so the mapped rows
// expect their own input; 0x1000000 is one too large.
it.each([
  { old: [0, 0xffffff], now: "#000000,#ffffff" },
  { old: [255], now: "#0000ff" },
  { old: [], now: "" },
  ...[undefined, null, "#000000", [1.5], [-1], [0x1000000], [0, "#ffffff"]].map((old) => ({
    old,
    now: old
  }))
])("brings the palette $old to $now", ({ old, now }) => {
  expect(migratePalette(old)).toEqual(now)
})

const usual = { fontSize: 13, scrollback: 10_000, shell: "", theme: {} }

// In the second row 14.4 rounds to 14, 1e9 is cut to 100,000, and the null cursor is dropped.
it.each([
  { of: "nobody who has set anything", old: {}, now: usual },
  {
    of: "somebody with colours of their own",
    old: {
      followAppTheme: false,
      fontSize: 14.4,
      scrollback: 1e9,
      shell: "/bin/fish",
      theme: { background: 0, cursor: null, foreground: "white", palette: [255] },
      keybindings: [{ key: "x" }]
    },
    now: {
      fontSize: 14,
      scrollback: 100_000,
      shell: "/bin/fish",
      theme: { background: "#000000", foreground: "white", palette: "#0000ff" },
      keybindings: [{ key: "x" }]
    }
  },
  {
    of: "somebody who went back to the app's colours",
    old: { followAppTheme: true, shell: null, theme: { background: 0 } },
    now: usual
  },
  { of: "somebody with a damaged shell", old: { shell: 3 }, now: null },
  { of: "somebody with a damaged theme", old: { followAppTheme: "no" }, now: null },
  { of: "somebody with a damaged size", old: { fontSize: "big" }, now: null },
  { of: "somebody with a damaged file", old: [1], now: null }
])("takes over the settings of $of", ({ old, now }) => {
  expect(migrateLegacyTerminalSettings(old)).toEqual(now)
})
