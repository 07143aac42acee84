/*
 * Checks which buttons the dock bar gets, and in which order, from short strings that stand for
 * menus and pins.
 */
import { expect, it } from "vitest"
import { aGroup, aPanelState, aSplit } from "../fixtures/aPanelState.ts"
import { primaryNode } from "../layout/PanelLayoutNode.ts"
import { derivePanelDock, PANEL_DOCK_SLOTS, type PanelDockSource } from "./derivePanelDock.ts"
import type { PanelDockMenu } from "./PanelDockMenu.ts"

/**
 * With no groups in the layout, no tab can be visible, so each pin given is shown.
 */
const empty = aPanelState(primaryNode)
/** One tab of the kind "note". */
const open = aPanelState(aSplit("horizontal", primaryNode, aGroup("a")))
const layout = { kind: "layout" } as const
const pins = (count: number) => Array.from({ length: count }, (_, index) => `pin${index}`)

/** One letter a menu: capitals are urgent, "o" overflows, "n" is listed nowhere. */
function menus(letters: string): readonly PanelDockMenu[] {
  return letters.split("").map((id) => ({
    id,
    label: id,
    icon: null,
    count: 1,
    presence: id === "o" ? "overflow" : id === "n" ? "none" : "dock",
    badge: id === id.toUpperCase() ? { kind: "failure", status: "failed" } : undefined,
    items: []
  }))
}

// Six pins leave a capacity of 1, the least there is, so only the first menu stays. With four pins
// the capacity is 2, yet all three urgent menus stay and the room for others is 0. With three pins
// it is 3: the open menu takes one, a and b the rest, and c drops out.
it.each<readonly [string, Partial<PanelDockSource>, string]>([
  ["as many menus as there is room for", { menus: menus("abcdefgh") }, "a b c d e f"],
  [
    "one menu beside all pins",
    { menus: menus("ab"), pins: pins(PANEL_DOCK_SLOTS) },
    "a pin0 pin1 pin2 pin3 pin4 pin5"
  ],
  [
    "all urgent menus, and then no other",
    { menus: menus("aBCD"), pins: pins(4) },
    "B C D pin0 pin1 pin2 pin3"
  ],
  [
    "the open menu in its place",
    { menus: menus("aobc"), openMenuId: "o", pins: pins(3) },
    "a o b pin0 pin1 pin2"
  ],
  ["no menu that is listed nowhere", { menus: menus("an"), openMenuId: "n" }, "a"],
  ["no pin while its panel is seen", { state: open, pins: ["note", "file"] }, "file"],
  [
    "the pin of a hidden panel",
    { state: open, view: { kind: "primary-only" }, pins: ["note"] },
    "note"
  ]
])("shows %s", (_, source, shown) => {
  // The case's own source is spread last, so it replaces just the defaults that it names.
  const entries = derivePanelDock({ state: empty, view: layout, pins: [], menus: [], ...source })
  // Cuts the "menu:" or "pin:" prefix from each key; the joined text compares order as well as
  // membership.
  expect(entries.map(({ key }) => key.slice(key.indexOf(":") + 1)).join(" ")).toBe(shown)
})
