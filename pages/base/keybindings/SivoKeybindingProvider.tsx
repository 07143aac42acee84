/*
 * Builds what commands need and puts it into context: one registry of handlers that lives as long
 * as the provider, and the keymap and layout that decide the keys. Key presses on the window and
 * shortcut commands from the desktop app both end in that registry, the first by way of the keys,
 * the second by command id.
 */
import { useEffect, useMemo, useRef, useState, type ReactNode } from "react"
import { toSivoPlatform } from "#shared/desktop/keybindings/index.ts"
import { useDesktop } from "../desktop-api/index.ts"
import { CommandHandlers } from "./dispatch/CommandHandlers.ts"
import { listenToKeys } from "./dispatch/listenToKeys.ts"
import { HandlersContext, SourcesContext } from "./KeybindingsContext.ts"
import { useSivoKeyboardLayout } from "./keymap/hostKeys.ts"
import { useCommandKeymap } from "./keymap/useCommandKeymap.ts"
import { SivoDesktopEnvironmentProvider } from "./SivoDesktopEnvironmentProvider.tsx"

/** Stands once around a page: below it components can be reached by commands and show their keys. */
export function SivoKeybindingProvider({ children }: { readonly children: ReactNode }) {
  const { desktopApi } = useDesktop()
  const platform = desktopApi ? toSivoPlatform(desktopApi.platform) : platformOfBrowser()
  const keymap = useCommandKeymap(platform)
  const layout = useSivoKeyboardLayout(desktopApi?.subscribeKeyboardLayout ?? null)
  const sources = useMemo(() => ({ keymap, layout }), [keymap, layout])
  const [handlers] = useState(() => new CommandHandlers())

  // The key listener reads the sources through this reference, so a new keymap or layout counts
  // without the listener being taken off the window and added again.
  const latestSources = useRef(sources)
  useEffect(() => {
    latestSources.current = sources
  }, [sources])
  useEffect(() => listenToKeys(handlers, () => latestSources.current), [handlers])
  useEffect(
    () =>
      desktopApi?.onShortcutCommand((commandId) => handlers.runFromOutside(commandId, "desktop")),
    [desktopApi, handlers]
  )
  return (
    <HandlersContext value={handlers}>
      <SourcesContext value={sources}>
        <SivoDesktopEnvironmentProvider isDesktop={desktopApi !== null}>
          {children}
        </SivoDesktopEnvironmentProvider>
      </SourcesContext>
    </HandlersContext>
  )
}

function platformOfBrowser() {
  const { platform } = navigator
  // "MacIntel" and "iPhone" give macos, "Win32" gives windows, and whatever else there is gives
  // linux.
  if (/^(?:Mac|iP)/.test(platform)) return "macos"
  return platform.startsWith("Win") ? "windows" : "linux"
}
