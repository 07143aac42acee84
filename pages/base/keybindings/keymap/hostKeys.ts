import { useEffect, useMemo, useState } from "react"
import type {
  SivoKeyboardLayout,
  SivoKeymap,
  SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import type { Subscribe } from "../../desktop-api/index.ts"
import {
  pendingKeymap,
  sivoResolvedKeymap,
  sivoWebKeymap,
  type SivoKeymapResolver
} from "./SivoKeymapResolver.ts"

/** Every key is where a US keyboard has it, and types what it can. */
export const NO_LAYOUT: SivoKeyboardLayout = new Map()

/** The keymap that the main process pushes; in a plain browser, without `subscribe`, the web's own. */
export function useSivoHostKeymap(
  platform: SivoPlatform,
  subscribe: Subscribe<SivoKeymap> | null
): SivoKeymapResolver {
  const keymap = useLatest(subscribe)
  return useMemo(() => {
    if (!subscribe) return sivoWebKeymap(platform)
    return keymap ? sivoResolvedKeymap(keymap) : pendingKeymap(platform)
  }, [platform, subscribe, keymap])
}

/** What the keys of this machine type, as the main process knows it. */
export function useSivoKeyboardLayout(
  subscribe: Subscribe<SivoKeyboardLayout> | null
): SivoKeyboardLayout {
  return useLatest(subscribe) ?? NO_LAYOUT
}

function useLatest<Value>(subscribe: Subscribe<Value> | null): Value | null {
  const [latest, setLatest] = useState<Value | null>(null)
  useEffect(() => subscribe?.((value) => setLatest(value)), [subscribe])
  return latest
}
