import { Context, Effect, Layer } from "effect"
import type { AccessStatus, App } from "#desktop-shell"
import { DesktopApp } from "../../base/app/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { followNotificationStatus } from "./followNotificationStatus.ts"

const logger = getLogger("permissions")

/** Where Windows lets people choose which programs hear them. */
const microphoneSettings = "ms-settings:privacy-microphone"

export type PermissionId =
  | "microphone"
  | "accessibility"
  | "screen-recording"
  | "automation"
  | "notifications"

/** What the user's system lets the app do. */
export class Permissions extends Context.Service<
  Permissions,
  {
    readonly status: (id: PermissionId) => Effect.Effect<AccessStatus>
    /** Has the system ask the user where it can, or shows them where they choose. */
    readonly request: (id: PermissionId) => Effect.Effect<AccessStatus>
  }
>()("permissions/Permissions") {
  static readonly layer = Layer.effect(
    Permissions,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const { notificationStatus, startNotificationStatusWatcher } = followNotificationStatus(
        app,
        process.platform
      )
      yield* Effect.acquireRelease(Effect.sync(startNotificationStatusWatcher), (stop) =>
        Effect.sync(stop)
      )
      return makePermissions(app, { platform: process.platform, notificationStatus })
    })
  )
}

export interface PermissionParts {
  readonly platform: NodeJS.Platform
  readonly notificationStatus: () => AccessStatus
}

export function makePermissions(
  { privacy, links }: Pick<App, "privacy" | "links">,
  { platform, notificationStatus }: PermissionParts
): Permissions["Service"] {
  /** The system tells of it only when it is asked to ask. */
  let automation: AccessStatus = "not-determined"

  const statusOnMac: Readonly<Record<PermissionId, Effect.Effect<AccessStatus>>> = {
    microphone: Effect.sync(() => privacy.mediaAccess("microphone")),
    accessibility: Effect.sync(() => (privacy.isTrustedForAccessibility() ? "granted" : "denied")),
    "screen-recording": Effect.sync(() => privacy.mediaAccess("screen")),
    automation: Effect.sync(() => automation),
    notifications: Effect.sync(notificationStatus)
  }

  const requestOnMacOS = (id: PermissionId): Effect.Effect<AccessStatus> =>
    Effect.tryPromise(() => privacy.request(id)).pipe(
      Effect.tap((status) =>
        Effect.sync(() => {
          if (id === "automation") automation = status
        })
      ),
      Effect.catch(({ cause: error }) =>
        Effect.sync((): AccessStatus => {
          logger.error("Failed to request permission", { permissionId: id, error })
          return "not-determined"
        })
      )
    )

  const requestMicrophoneOnWindows = Effect.gen(function* () {
    const status = privacy.mediaAccess("microphone")
    logger.info("Windows: Checked microphone permission", { status })
    if (status !== "granted") {
      yield* Effect.ignore(Effect.tryPromise(() => links.openExternal(microphoneSettings)))
    }
    return status
  })

  const granted = Effect.succeed<AccessStatus>("granted")
  return {
    status(id) {
      if (platform === "darwin") return statusOnMac[id]
      return platform === "win32" && id === "microphone" ? statusOnMac.microphone : granted
    },
    request(id) {
      if (platform === "darwin") return requestOnMacOS(id)
      if (platform === "win32") return id === "microphone" ? requestMicrophoneOnWindows : granted
      logger.debug("Linux: No permission request available", { permissionId: id })
      return granted
    }
  }
}
