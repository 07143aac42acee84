import { it } from "@effect/vitest"
import { Effect } from "effect"
import { EventEmitter } from "node:events"
import { expect, test, vi } from "vitest"
import type { AccessStatus, App, Notifications, Privacy } from "#desktop-shell"
import { followNotificationStatus } from "./followNotificationStatus.ts"
import { makePermissions, type PermissionId, type PermissionParts } from "./Permissions.ts"

const ids = ["microphone", "accessibility", "screen-recording", "automation", "notifications"]

function aSystem(platform: NodeJS.Platform, privacy: Partial<Privacy> = {}) {
  const opened: string[] = []
  const system = {
    privacy: {
      mediaAccess: (medium) => (medium === "screen" ? "restricted" : "denied"),
      isTrustedForAccessibility: () => true,
      request: async () => "granted",
      ...privacy
    },
    links: { openExternal: async (url: string) => void opened.push(url) }
  } as Pick<App, "privacy" | "links">
  const parts: PermissionParts = { platform, notificationStatus: () => "granted" }
  return { opened, permissions: makePermissions(system, parts) }
}

const statuses = (platform: NodeJS.Platform) =>
  Effect.forEach(ids as PermissionId[], aSystem(platform).permissions.status)

it.effect("tells what each system lets the app do", () =>
  Effect.gen(function* () {
    const granted = ids.map(() => "granted")
    expect(yield* statuses("linux")).toEqual(granted)
    expect(yield* statuses("win32")).toEqual(["denied", ...granted.slice(1)])
    expect(yield* statuses("darwin")).toEqual([
      "denied",
      "granted",
      "restricted",
      "not-determined",
      "granted"
    ])
  })
)

it.effect("shows who refused the microphone on Windows where to allow it", () =>
  Effect.gen(function* () {
    const { permissions, opened } = aSystem("win32")
    expect(yield* permissions.request("accessibility")).toBe("granted")
    expect(opened).toEqual([])
    expect(yield* permissions.request("microphone")).toBe("denied")
    expect(opened).toEqual(["ms-settings:privacy-microphone"])
  })
)

it.effect("remembers on a Mac what the user said to steering other programs", () =>
  Effect.gen(function* () {
    const { permissions } = aSystem("darwin")
    expect(yield* permissions.request("automation")).toBe("granted")
    expect(yield* permissions.status("automation")).toBe("granted")
    const failing = aSystem("darwin", { request: () => Promise.reject(new Error("no")) })
    expect(yield* failing.permissions.request("microphone")).toBe("not-determined")
  })
)

test("the right to notify is read again when a window gets the focus", async () => {
  const answers: (AccessStatus | Error)[] = [new Error("asleep"), "not-determined", "granted"]
  const authorization = vi.fn(async () => {
    const answer = answers.shift()!
    if (answer instanceof Error) throw answer
    return answer
  })
  const app = Object.assign(new EventEmitter(), {
    notifications: { authorization } as unknown as Notifications
  }) as unknown as App
  const status = followNotificationStatus(app, "darwin")
  expect(await status.refreshNotificationStatus()).toBe("not-determined")
  const stop = status.startNotificationStatusWatcher()
  ;(app as unknown as EventEmitter).emit("browser-window-focus")
  expect(authorization).toHaveBeenCalledTimes(3)
  stop()
  ;(app as unknown as EventEmitter).emit("browser-window-focus")
  expect(authorization).toHaveBeenCalledTimes(3)
  followNotificationStatus(app, "linux").startNotificationStatusWatcher()
  expect(authorization).toHaveBeenCalledTimes(3)
})
