/*
 * Wraps the link functions of the desktop's API as hooks. The openers take a URL but hand its href
 * to the API, which wants text. A function that the API lacks becomes null, so callers can test
 * the opener itself.
 */
import { useMemo } from "react"
import type { LinkOutcome, LinkSource } from "#shared/desktop/navigation/rpc.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import type { LinkOpener } from "./UriCommands.ts"

// Each gives null in a plain browser.

export function useDesktopLinkOpener(): LinkOpener<LinkSource, LinkOutcome> | null {
  return useOpener(useDesktop().desktopApi?.openLink)
}

export function useDesktopWebLinkOpener(): LinkOpener<string, LinkOutcome> | null {
  return useOpener(useDesktop().desktopApi?.openWebLink)
}

export function useDesktopWebLinkInAppOpener(): LinkOpener<LinkSource, boolean> | null {
  return useOpener(useDesktop().desktopApi?.openWebLinkInApp)
}

export function useDesktopFileLinkOpener() {
  const { openFileLink: open, inspectFileLink: inspect } = useDesktop().desktopApi ?? {}
  // Both functions or nothing: with one of them missing, callers get null rather than half a pair.
  return useMemo(() => (open && inspect ? { open, inspect } : null), [open, inspect])
}

function useOpener<Source, Outcome>(
  open: ((href: string, source: Source) => Promise<Outcome>) | undefined
): LinkOpener<Source, Outcome> | null {
  // Memoized on the API's function, so the opener can be a dependency of other hooks.
  return useMemo(() => (open ? ({ href }, source) => open(href, source) : null), [open])
}
