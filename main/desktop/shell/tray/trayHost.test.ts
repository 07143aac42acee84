/*
 * Checks how long canHideToTray goes on asking for a tray, with a bare event emitter as the app
 * and scripted answers.
 */
import { EventEmitter } from "node:events"
import { afterEach, expect, it, vi } from "vitest"
import type { App, TrayHost } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { canHideToTray } from "./trayHost.ts"

// The pauses take no time, so the row without a tray runs through all 21 looks, from 0 to 6000 ms
// in steps of 300.
vi.mock("node:timers/promises", () => ({ setTimeout: async () => {} }))
afterEach(() => vi.restoreAllMocks())

/**
 * An unset choice counts as a wish for the icon; only false would end the function early.
 */
const settings = { getSetting: () => undefined } as unknown as SettingsStore
const anApp = (findTrayHost: App["findTrayHost"]) =>
  Object.assign(new EventEmitter(), { findTrayHost }) as unknown as App

it.each<{ when: string; hosts: readonly TrayHost[]; can: boolean }>([
  { when: "the panel is there", hosts: ["present"], can: true },
  { when: "it comes up after the app", hosts: ["none", "none", "present"], can: true },
  { when: "there is none", hosts: ["none"], can: false },
  { when: "the desktop does not say", hosts: ["unknown", "present"], can: false }
])("hides at login when $when: $can", async ({ hosts, can }) => {
  const answers = [...hosts]
  // The last answer repeats for good. After "unknown" no second look follows, so the "present"
  // behind it is not reached.
  const findTrayHost = async () => (answers.length > 1 ? answers.shift()! : answers[0]!)
  expect(await canHideToTray(anApp(findTrayHost), settings)).toBe(can)
})

it("waits for no panel when somebody starts the app once more", async () => {
  // The second start arrives during the first look, and is noticed right after its answer. The app
  // is declared below, which works because this body runs later.
  const findTrayHost = vi.fn(async () => {
    ;(app as unknown as EventEmitter).emit("second-instance")
    return "none" as const
  })
  const app = anApp(findTrayHost)
  expect(await canHideToTray(app, settings)).toBe(false)
  expect(findTrayHost).toHaveBeenCalledOnce()
})
