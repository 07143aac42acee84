import type { Download, Permission, Preventable } from "#desktop-shell"

/** Cookies, storage and rights of the pages in a view. */
export interface ViewSession {
  /** Answers each page that asks for a right, or looks whether it has one. */
  setPermissionHandler(isAllowed: (permission: Permission) => boolean): void
  on(event: "will-download", listener: (download: Download, event: Preventable) => void): unknown
}

const refusing = new WeakSet<ViewSession>()

/** Lets the pages of a view do what is listed, and no others. They download nothing. */
export function restrictSession<Restricted extends ViewSession>(
  viewSession: Restricted,
  allowedPermissions: readonly Permission[]
): Restricted {
  const allowed = new Set(allowedPermissions)
  viewSession.setPermissionHandler((permission) => allowed.has(permission))
  if (!refusing.has(viewSession)) {
    refusing.add(viewSession)
    viewSession.on("will-download", (_download, event) => event.preventDefault())
  }
  return viewSession
}
