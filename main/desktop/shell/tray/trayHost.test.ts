import { afterEach, expect, it, vi } from "vitest"
import type { TrayHost } from "#desktop-shell"
import type { SettingsStore } from "../settings/SettingsStore.ts"
import { canHideToTray } from "./trayHost.ts"

vi.mock("node:timers/promises", () => ({ setTimeout: async () => {} }))
afterEach(() => vi.restoreAllMocks())

it.each<{ when: string; hosts: readonly TrayHost[]; can: boolean }>([
  { when: "the panel is there", hosts: ["present"], can: true },
  { when: "it comes up after the app", hosts: ["none", "none", "present"], can: true },
  { when: "there is none", hosts: ["none"], can: false },
  { when: "the desktop does not say", hosts: ["unknown", "present"], can: false }
])("hides at login when $when: $can", async ({ hosts, can }) => {
  const answers = [...hosts]
  const findTrayHost = async () => (answers.length > 1 ? answers.shift()! : answers[0]!)
  const settings = { getSetting: () => undefined } as unknown as SettingsStore
  expect(await canHideToTray({ findTrayHost }, settings)).toBe(can)
})
