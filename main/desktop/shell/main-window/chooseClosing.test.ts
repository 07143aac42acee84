/*
 * Runs chooseClosing over one table of platforms, tray settings and tray hosts, so that a change
 * of its order of checks shows up as a failed row.
 */
import { expect, it } from "vitest"
import { chooseClosing } from "./chooseClosing.ts"

// The last two rows differ only in the recording, which turns quit into minimize.
it.each([
  { platform: "darwin", isTrayIconEnabled: false, trayHost: "none", closing: "hide" },
  { platform: "win32", isTrayIconEnabled: false, trayHost: "present", closing: "minimize" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "present", closing: "hide" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "unknown", closing: "minimize" },
  { platform: "linux", isTrayIconEnabled: true, trayHost: "none", closing: "quit" },
  {
    platform: "linux",
    isTrayIconEnabled: true,
    trayHost: "none",
    isRecording: true,
    closing: "minimize"
  }
] as const)(
  "$platform, tray icon $isTrayIconEnabled, tray host $trayHost, in a recording $isRecording: $closing",
  ({ closing, isRecording = false, ...situation }) => {
    expect(chooseClosing({ ...situation, isRecording })).toBe(closing)
  }
)
