import { useEffect } from "react"
import type { ModulePanelRequests, ModulePanelSwitch } from "#shared/desktop/desktop-api/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"

// The desktop shell passes on the keys that were pressed in a native view inside a panel.

/** Asks for a new tab beside the one of the instance. */
export function useModulePanelNewTabRequests(handler: (instanceId: string) => void): void {
  useRequests(useDesktop().desktopApi?.onModulePanelNewTabRequest, handler)
}

export function useModulePanelSwitchTabRequests(
  handler: (request: ModulePanelSwitch) => void
): void {
  useRequests(useDesktop().desktopApi?.onModulePanelSwitchTabRequest, handler)
}

export function useModulePanelCloseRequests(handler: (instanceId: string) => void): void {
  useRequests(useDesktop().desktopApi?.onModulePanelCloseRequest, handler)
}

export function useModulePanelReopenClosedTabRequests(handler: (instanceId: string) => void): void {
  useRequests(useDesktop().desktopApi?.onModulePanelReopenClosedTabRequest, handler)
}

function useRequests<Payload>(
  subscribe: ModulePanelRequests<Payload> | undefined,
  handler: (payload: Payload) => void
): void {
  const hear = useSivoStableCallback(handler)
  useEffect(() => subscribe?.(hear), [subscribe, hear])
}
