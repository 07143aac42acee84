/*
 * Ties one dock tab to its terminal view and turns what the terminal reports into React state.
 * When the element mounts, `attach` fetches or creates the view under the tab's id and stores it
 * in state; from then on settings flow to it through an effect. In the other direction the view
 * calls the panel object, whose callbacks set the failure, hovered link and menu place, or change
 * and close the tab.
 */
import { Schema } from "effect"
import { useCallback, useEffect, useState, type RefObject } from "react"
import {
  oskaModuleScopeKey,
  terminalModule,
  TerminalPanelInput
} from "#shared/desktop/modules/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  useCommandBindingSources,
  useSivoIsKeyOfCommand,
  useSivoRunKeybinding
} from "../../../base/keybindings/index.ts"
import {
  useOskaModule,
  usePanel,
  usePanelInput,
  useStoredOskaModuleSettings
} from "../../dock/index.ts"
import { TerminalClient } from "../view/TerminalClient.ts"
import type { TerminalPanel } from "../view/TerminalPanel.ts"
import { TerminalView } from "../view/TerminalView.ts"
import { attachTerminalView, releaseTerminalView } from "../view/terminalViews.ts"
import { useFontSizeCommands } from "./useFontSizeCommands.ts"
import { useTerminalNotices } from "./useTerminalNotices.ts"

/** A new terminal is opened without any. */
const TabInput = Schema.UndefinedOr(TerminalPanelInput)

export interface MenuPlace {
  readonly x: number
  readonly y: number
}

/** The tab's terminal. It stands in the element that gets `attach`. */
export function useTerminalPanel(boundaryRef: RefObject<HTMLElement | null>) {
  const { id, actions } = usePanel()
  const { rpc, scope, t } = useOskaModule(terminalModule)
  const { platform } = useCommandBindingSources().keymap
  const input = usePanelInput(TabInput)
  const settings = useStoredOskaModuleSettings(terminalModule)
  const notices = useTerminalNotices()
  const markShortcutPassThrough = useSivoIsKeyOfCommand()
  const runApplicationCommand = useSivoRunKeybinding()
  const run = useFontSizeCommands(boundaryRef)
  const [view, setView] = useState<TerminalView | null>(null)
  const [failure, setFailure] = useState<unknown>(null)
  const [link, setLink] = useState<string | null>(null)
  const [menuPlace, setMenuPlace] = useState<MenuPlace | null>(null)

  const panel = useSivoStableCallback((): TerminalPanel => ({
    ...notices,
    markShortcutPassThrough,
    runApplicationCommand,
    run,
    inputLabel: t("input_label"),
    // A tab opened without input still makes a request, with an empty object.
    request: () => input ?? {},
    onJoined(replay) {
      setFailure(null)
      notices.tellMissingFolder(id, replay)
      const tab = actions.panels.getTabs().find(({ instanceId }) => instanceId === id)
      // It is at the prompt now, and must not come back there with the next start of the app.
      if (tab && input?.prefill !== undefined) {
        // Only `prefill` is dropped; the other fields of the input are written back to the tab
        // unchanged.
        const { prefill: _, ...others } = input
        actions.panels.update(tab, { input: others })
      }
    },
    // Null in this state means no failure, so an error that is itself null or undefined is stored
    // as `true` to still count as one.
    onFailed: (error) => setFailure(error ?? true),
    onExit(wasUsed) {
      actions.close()
      if (!wasUsed) notices.tellShellEnded()
    },
    onLinkHover: setLink,
    openUri: actions.openUri,
    // The caller gets the function that closes the menu again.
    openMenu(at) {
      setMenuPlace(at)
      return () => setMenuPlace(null)
    }
  }))
  const create = useSivoStableCallback(
    () => new TerminalView(new TerminalClient(rpc, id, platform), settings, panel)
  )
  const owner = oskaModuleScopeKey(scope)
  const attach = useCallback(
    (container: HTMLElement | null) => {
      // React calls the ref with the element on mount and runs the returned function on unmount.
      // The release names the same view and container that were attached, and a changed id or
      // owner makes a new `attach`, so React releases the old pair before attaching the new one.
      if (!container) return undefined
      const attached = attachTerminalView({ key: id, owner, container, panel, create })
      setView(attached)
      return () => releaseTerminalView(id, attached, container)
    },
    [id, owner, panel, create]
  )
  // Runs when a view first arrives as well as on each change of settings, so a view that was
  // attached again gets the current ones too.
  useEffect(() => view?.applySettings(settings), [view, settings])

  const retry = (): void => {
    setFailure(null)
    view?.join()
  }
  return { attach, view, failure, retry, link, menuPlace, closeMenu: () => setMenuPlace(null) }
}
