import { expect, it, test, vi } from "vitest"
import type {
  Download,
  FoundInPage,
  KeyInput,
  Permission,
  Preventable,
  Rectangle
} from "#desktop-shell"
import type { SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import { findNativeViewCommand } from "./findNativeViewCommand.ts"
import { nativeViewBounds } from "./nativeViewBounds.ts"
import { restrictSession } from "./restrictSession.ts"
import { searchedView, type SearchableView } from "./searchedView.ts"

const box = (x: number, y: number, width: number, height: number): Rectangle => ({
  x,
  y,
  width,
  height
})

test.for([
  ["lies inside its place", box(10.4, 20, 99.8, 50), 1, box(11, 20, 99, 50)],
  ["grows with its page", box(10, 20, 100, 50), 1.5, box(15, 30, 150, 75)],
  ["forgives what pages measure", box(9.999_999, 0, 90.000_002, 50), 1, box(10, 0, 90, 50)],
  ["is nowhere without a width", box(0, 0, Number.NaN, 50), 1, null],
  ["is nowhere above the window", box(0, -5, 100, 50), 1, null],
  ["is nowhere in less than a pixel", box(0.4, 0, 0.5, 50), 1, null]
] as const)("a view %s", ([, layout, zoomFactor, bounds]) => {
  expect(nativeViewBounds(layout, zoomFactor)).toEqual(bounds)
})

it("lets a view's pages do what is listed, and download nothing", () => {
  let isAllowed: ((permission: Permission) => boolean) | undefined
  const listeners: ((download: Download, event: Preventable) => void)[] = []
  const session = restrictSession(
    {
      setPermissionHandler: (handler) => void (isAllowed = handler),
      on: (_event, listener) => listeners.push(listener)
    },
    ["microphone"]
  )
  restrictSession(session, ["clipboard"])
  expect([isAllowed?.("clipboard"), isAllowed?.("microphone")]).toEqual([true, false])
  const preventDefault = vi.fn()
  for (const listener of listeners) {
    listener({} as Download, { defaultPrevented: false, preventDefault })
  }
  expect(preventDefault).toHaveBeenCalledOnce()
})

const key = (name: string, fields: Partial<KeyInput> = {}): KeyInput => ({
  type: "keydown",
  key: name,
  code: `Key${name.toUpperCase()}`,
  ctrl: true,
  alt: false,
  shift: false,
  meta: false,
  isRepeat: false,
  ...fields
})

const ctrl = (name: string): SivoKeyCombo => ({ type: "chord", key: name, modifiers: ["mod"] })

it("finds the command of a key that was pressed in a view", () => {
  const keymap = {
    platform: "linux",
    bindings: { commandPalette: [ctrl("k")], closeTab: [ctrl("k"), ctrl("w")], newTab: [ctrl("t")] }
  } as const
  const find = (input: KeyInput, options = {}) =>
    findNativeViewCommand(input, keymap, new Map(), options)
  expect([find(key("k")), find(key("w")), find(key("t"))]).toEqual([
    "commandPalette",
    "closeTab",
    "newTab"
  ])
  expect(find(key("k", { type: "keyup" }))).toBeNull()
  expect(find(key("w"), { includePanelTabCommands: false })).toBeNull()
  expect(find(key("t"), { includeOpenPanelCommands: false })).toBeNull()
})

it("searches in a view only while it is seen", () => {
  const done: string[] = []
  let isSeen = true
  let tell: ((found: FoundInPage) => void) | undefined
  const view: SearchableView = {
    isVisible: () => isSeen,
    focus: () => done.push("focus"),
    page: {
      isDestroyed: () => false,
      findInPage: ({ text }) => done.push(`find ${text}`),
      stopFindInPage: () => done.push("stop"),
      on: (_event, listener) => void (tell = listener)
    }
  }
  const found: FoundInPage[] = []
  searchedView(view).readers.add((result) => found.push(result))
  searchedView(view).findInPage({ text: "rind" })
  tell?.({ activeMatchOrdinal: 1, matches: 3 })
  isSeen = false
  searchedView(view).findInPage({ text: "rind" })
  searchedView(view).focusPage()
  expect(done).toEqual(["find rind", "stop"])
  expect(found).toEqual([
    { activeMatchOrdinal: 1, matches: 3 },
    { activeMatchOrdinal: 0, matches: 0 }
  ])
})
