/*
 * Tests the menu's two pure decisions by tables: which submenu opens directly, and which triangle
 * guards the pointer's way to a submenu.
 */
import { expect, it } from "vitest"
import type { Setting } from "../../settings/ChatInputSettings.ts"
import { computeMouseTrapPoints } from "./computeMouseTrapPoints.ts"
import { getOnlyVisibleMenuSubmenu } from "./submenus.ts"

/**
 * Read access is enough for an entry to count as visible.
 */
const shown: Setting = { access: "read" }
const hidden: Setting = { access: "hidden" }

// File upload is visible in the third row but has no submenu, so the result is null. Settings left
// out count as hidden.
it.each([
  { when: "it is alone", settings: { skills: shown, tools: hidden }, submenu: "skills" },
  { when: "there are two", settings: { skills: shown, tools: shown }, submenu: null },
  { when: "it has no list", settings: { skills: hidden, fileUpload: shown }, submenu: null },
  { when: "there is nothing", settings: {}, submenu: null }
])("opens a submenu directly only where it is alone: $when", ({ settings, submenu }) => {
  expect(getOnlyVisibleMenuSubmenu(settings)).toBe(submenu)
})

// Each string starts with the pointer, followed by two corners. The point 10,10 lies on the left
// and top edges, which count as outside, so the corners are right top and left bottom: 40,10 and
// 10,30.
it.each([
  { from: "the left", pointer: [0, 20], points: "0,20 10,10 10,30" },
  { from: "the right", pointer: [50, 20], points: "50,20 40,10 40,30" },
  { from: "above", pointer: [20, 0], points: "20,0 10,10 40,10" },
  { from: "below", pointer: [20, 50], points: "20,50 10,30 40,30" },
  { from: "the corner, on both edges", pointer: [10, 10], points: "10,10 40,10 10,30" },
  { from: "the right and above", pointer: [50, 0], points: "50,0 10,10 40,30" },
  { from: "inside", pointer: [20, 20], points: null }
])("keeps the way to a submenu free from $from", ({ pointer: [x = 0, y = 0], points }) => {
  const submenu = { left: 10, right: 40, top: 10, bottom: 30 }
  expect(computeMouseTrapPoints({ x, y }, submenu)).toBe(points)
})
