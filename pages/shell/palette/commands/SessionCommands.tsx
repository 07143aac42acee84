/*
 * Mounts the session switcher and the commands for sessions, and lets the setting for code decide
 * how much of it works. Without the setting the new-session command is disabled, the focused
 * session has no commands, and the switcher stays mounted with no modes.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import {
  newSessionSelectProjectHref,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"
import { SessionSwitcher, type SwitcherMode } from "../switcher/SessionSwitcher.tsx"
import { FocusedSessionCommands } from "./FocusedSessionCommands.tsx"

const codeSessions: readonly SwitcherMode[] = ["code"]
/**
 * Both lists stand outside the component, so the switcher gets the same array on each render.
 */
const nothing: readonly SwitcherMode[] = []

/** The ways to sessions that work from wherever somebody is. */
export function SessionCommands() {
  const { value: canUseCode } = useAppSetting("codeTabEnabled")
  const { push } = useAppNavigationActions()
  const readLocation = useAppNavigationLocationGetter()
  useSivoHandleKeybinding({
    keybinding: appCommands.newSessionInProject,
    enabled: canUseCode,
    // The location is read when the command runs, not when this renders.
    handler: () => push(newSessionSelectProjectHref(readLocation()))
  })
  return (
    <>
      {canUseCode && <FocusedSessionCommands />}
      <SessionSwitcher modes={canUseCode ? codeSessions : nothing} />
    </>
  )
}
