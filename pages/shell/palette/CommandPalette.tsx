/*
 * Joins the shared open state to a palette that is loaded on demand. The keys change the store
 * alone, and rendering copies its value into local state and counts the openings. `Cmdk` is first
 * drawn at the first opening and stays mounted afterwards, so it can fade out.
 */
import { Suspense, useEffect, useState, useSyncExternalStore } from "react"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { createLateComponent } from "../../base/design-system/index.ts"
import { useSivoHandleKeybinding } from "../../base/keybindings/index.ts"
import { CommandRunTracking } from "./CommandRunTracking.tsx"
import { commandPaletteState } from "./paletteState.ts"

/** The window is drawn first. */
const Cmdk = createLateComponent(async () => (await import("./Cmdk.tsx")).Cmdk)
const SessionCommands = createLateComponent(
  async () => (await import("./commands/SessionCommands.tsx")).SessionCommands
)

/** Stands once in the app, and opens the palette by its keys. */
export function CommandPalette() {
  const isOpen = useSyncExternalStore(commandPaletteState.subscribe, commandPaletteState.isOpen)
  const [{ open, opening }, setShown] = useState({ open: false, opening: 0 })
  // Set while rendering, so React renders again with the new pair before the children see the old
  // one. Opening adds 1 and closing 0: open, close, open counts 1, 1, 2.
  if (open !== isOpen) setShown({ open: isOpen, opening: opening + Number(isOpen) })
  useSivoHandleKeybinding({
    keybinding: appCommands.commandPalette,
    enabled: true,
    handler: () => commandPaletteState.setOpen(!commandPaletteState.isOpen())
  })
  const [hasTime, setHasTime] = useState(false)
  useEffect(() => {
    const idle = requestIdleCallback(() => {
      setHasTime(true)
      // Whoever opens it types at once.
      void Cmdk.preload().catch(() => {})
    })
    return () => cancelIdleCallback(idle)
  }, [])
  return (
    <Suspense fallback={null}>
      <CommandRunTracking />
      {hasTime && <SessionCommands />}
      {opening > 0 && <Cmdk open={open} opening={opening} />}
    </Suspense>
  )
}
