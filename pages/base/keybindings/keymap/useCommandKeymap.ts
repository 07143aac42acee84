/*
 * Takes the keymap from the desktop API, or the web's own when the page has no such API, and sends
 * it through the Safari fallback, so callers hold one memoised resolver.
 */
import { useMemo } from "react"
import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import { useDesktop } from "../../desktop-api/index.ts"
import { applySafariCloseTabFallback } from "./applySafariCloseTabFallback.ts"
import { useSivoHostKeymap } from "./hostKeys.ts"
import type { SivoKeymapResolver } from "./SivoKeymapResolver.ts"

/** The keys of all commands in this page. */
export function useCommandKeymap(platform: SivoPlatform): SivoKeymapResolver {
  const keymap = useSivoHostKeymap(platform, useDesktop().desktopApi?.subscribeKeymap ?? null)
  return useMemo(() => applySafariCloseTabFallback(keymap), [keymap])
}
