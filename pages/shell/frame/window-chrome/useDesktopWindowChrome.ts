/*
 * Rebuilds the chosen chrome from two fields that double as the memo's dependencies; a further
 * field has to join both the object and that list.
 */
import { useMemo } from "react"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { chooseWindowChrome, type WindowChrome } from "./chooseWindowChrome.ts"

/** The same object until something of it changes. */
export function useDesktopWindowChrome(): WindowChrome {
  const { openApplicationMenu, hasNativeWindowControls } = chooseWindowChrome(useDesktop())
  return useMemo(
    () => ({ openApplicationMenu, hasNativeWindowControls }),
    [openApplicationMenu, hasNativeWindowControls]
  )
}
