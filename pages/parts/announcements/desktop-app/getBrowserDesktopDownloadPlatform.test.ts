/*
 * Checks which system is offered for the facts a browser gives about itself, above all where two
 * devices send the same user agent and only another fact tells them apart.
 */
import { expect, it } from "vitest"
import { getBrowserDesktopDownloadPlatform } from "./getBrowserDesktopDownloadPlatform.ts"

const linux = "Mozilla/5.0 (X11; Linux x86_64) Chrome/156.0.0.0"
const mac = "Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Safari/605.1.15"

it.each([
  {
    on: "Windows",
    userAgent: "Mozilla/5.0 (Windows NT 10.0) Chrome/156.0.0.0",
    platform: "windows"
  },
  { on: "a Mac", userAgent: mac, platform: "mac" },
  { on: "an iPad", userAgent: mac, maxTouchPoints: 5, platform: null },
  { on: "Linux", userAgent: linux, platform: "linux" },
  {
    on: "Android that asks for the desktop site",
    userAgent: linux,
    userAgentData: { platform: "Android" },
    platform: null
  },
  { on: "something else", userAgent: "Mozilla/5.0 (PlayStation 5)", platform: null }
])("offers $platform on $on", ({ platform, maxTouchPoints = 0, ...browser }) => {
  // Without touch points of its own a case counts as having 0, so the Mac stays a Mac. With 5,
  // more than the one that is allowed, the same user agent gives null.
  expect(getBrowserDesktopDownloadPlatform({ maxTouchPoints, ...browser })).toBe(platform)
})
