import { useEffect } from "react"
import type { SurfaceAvailability } from "#shared/desktop/navigation/surfaceAvailability.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"

/** Lets the desktop's menus and shortcuts offer the surfaces that the user may enter. */
export function usePublishSurfaceAvailability(
  { chat, code, work }: SurfaceAvailability,
  { enabled }: { readonly enabled: boolean }
): void {
  const { desktopApi } = useDesktop()
  useEffect(() => {
    if (enabled) desktopApi?.setSurfaceAvailability({ chat, code, work })
  }, [chat, code, desktopApi, enabled, work])
}
