/*
 * Passes on the navigation events that are dispatched on the document under one name, as the
 * detail they carry. The newest callback is called without listening anew; only another event name
 * moves the listener, and unmounting removes it.
 */
import { useEffect, useEffectEvent } from "react"
import { SLASH_POPOVER_NAVIGATION_EVENT } from "./focusTriggerPlugin.ts"
import type { PopoverNavigation } from "./TriggerPopover.ts"

/** The keys that the editor hands to an open list. */
export function useNavigationListener({
  eventName = SLASH_POPOVER_NAVIGATION_EVENT,
  onNavigation
}: {
  readonly eventName?: string
  readonly onNavigation: (navigation: PopoverNavigation) => void
}): void {
  const navigate = useEffectEvent(onNavigation)
  useEffect(() => {
    const listen = (event: Event) => navigate((event as CustomEvent<PopoverNavigation>).detail)
    document.addEventListener(eventName, listen)
    return () => document.removeEventListener(eventName, listen)
  }, [eventName])
}
