import { useCallback, useEffect, useLayoutEffect, useMemo, useRef } from "react"
import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { useSivoStableCallback } from "../design-system/index.ts"
import { useDesktop } from "../desktop-api/index.ts"
import { findSivoFocusedKeybindingBoundaries } from "./dispatch/boundaryMarks.ts"
import type { CommandRun, RunSource } from "./dispatch/CommandHandlers.ts"
import { findCommandForKey } from "./dispatch/findCommandForKey.ts"
import type { CommandHandler } from "./dispatch/selectHandler.ts"
import { useCommandBindingSources, useCommandHandlers } from "./KeybindingsContext.ts"

/** Runs `handler` when the command's keys are pressed, or the command is run in another way. */
export function useSivoHandleKeybinding(registration: CommandHandler): void {
  const handlers = useCommandHandlers()
  const latest = useRef(registration)
  useLayoutEffect(() => {
    latest.current = registration
  })
  useLayoutEffect(() => handlers.register(latest), [handlers])
}

/**
 * Runs an application command for a part of the page that takes all keys itself, as terminals do. False
 * when nobody can do it from where the focus is.
 */
export function useSivoRunKeybinding(
  source: RunSource = "terminal"
): (commandId: string) => boolean {
  const handlers = useCommandHandlers()
  return useCallback(
    (commandId) => {
      const boundaries = findSivoFocusedKeybindingBoundaries(document.activeElement)
      return handlers.run(commandId, boundaries, source)
    },
    [handlers, source]
  )
}

/** Tells whether a key press is one of the app's, for a part of the page that takes all keys itself. */
export function useSivoIsKeyOfCommand(): (event: KeyboardEvent) => boolean {
  const handlers = useCommandHandlers()
  const sources = useCommandBindingSources()
  return useSivoStableCallback((event) => {
    const boundaries = findSivoFocusedKeybindingBoundaries(document.activeElement)
    return findCommandForKey(handlers, sources, boundaries, event) !== undefined
  })
}

/** Tells of a run whose work is done already. */
export function useSivoReportKeybindingRun(): (command: SivoKeybinding, source: RunSource) => void {
  const handlers = useCommandHandlers()
  return useCallback((command, source) => handlers.notifyRun({ command, source }), [handlers])
}

/** Hears of every command that runs. */
export function useSivoKeybindingRuns(listener: (run: CommandRun) => void): void {
  const handlers = useCommandHandlers()
  const hear = useSivoStableCallback(listener)
  useEffect(() => handlers.subscribeToRuns(hear), [handlers, hear])
}

/** Gives the commands that can run while an element has the focus. */
export function useSivoFindActiveKeybindings(): (
  focusedElement: Element | null
) => readonly SivoKeybinding[] {
  const handlers = useCommandHandlers()
  const { keymap } = useCommandBindingSources()
  return useCallback(
    (focusedElement) => {
      const commands = handlers.commands().filter((command) => keymap.resolve(command)?.available)
      return handlers.filterActive(commands, findSivoFocusedKeybindingBoundaries(focusedElement))
    },
    [handlers, keymap]
  )
}

export interface WindowCommandActions {
  readonly close: () => void
  readonly reload: (ignoreCache: boolean) => void
}

/** What the page can have done to its window; null in a plain browser. */
export function useWindowCommandActions(): WindowCommandActions | null {
  const { desktopApi } = useDesktop()
  return useMemo(
    () => desktopApi && { close: desktopApi.closeWindow, reload: desktopApi.reloadView },
    [desktopApi]
  )
}
