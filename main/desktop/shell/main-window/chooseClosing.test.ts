import { expect, it } from "vitest"
import { chooseClosing } from "./chooseClosing.ts"

it.each([
  { platform: "darwin", isTrayIconEnabled: false, trayHost: "none", closing: "hide" },
  { platform: "win32", isTrayIconEnabled: false, trayHost: "present", closing: "minimize" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "present", closing: "hide" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "unknown", closing: "minimize" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "none", closing: "quit" }
] as const)(
  "$platform, tray icon $isTrayIconEnabled, tray host $trayHost: $closing",
  ({ closing, ...situation }) => {
    expect(chooseClosing(situation)).toBe(closing)
  }
)
