/*
 * Joins the desktop's two openers and a tracking function into the link commands of a bot's page.
 * Both openers must exist, or the result is null. The record is memoized, so it stays the same
 * while its three inputs do.
 */
import { useMemo } from "react"
import { createBotUriCommands, type UriCommandDone } from "./createBotUriCommands.ts"
import { useDesktopLinkOpener, useDesktopWebLinkOpener } from "./desktopOpeners.ts"
import type { UriCommands } from "./UriCommands.ts"

/** Null in a plain browser. Keep the function: another one makes another record. */
export function useBotLinkOpener(
  trackUriCommandDone: (open: UriCommandDone) => void
): UriCommands | null {
  const openLink = useDesktopLinkOpener()
  const openWebLink = useDesktopWebLinkOpener()
  return useMemo(
    () =>
      openLink && openWebLink
        ? createBotUriCommands({ openLink, openWebLink, trackUriCommandDone })
        : null,
    [openLink, openWebLink, trackUriCommandDone]
  )
}
