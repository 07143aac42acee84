import { useEffect, useEffectEvent } from "react"
import { flushSync } from "react-dom"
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
    // React takes its time with events of our own: the next key would still find the list as it was.
    const listen = (event: Event) =>
      flushSync(() => navigate((event as CustomEvent<PopoverNavigation>).detail))
    document.addEventListener(eventName, listen)
    return () => document.removeEventListener(eventName, listen)
  }, [eventName])
}
