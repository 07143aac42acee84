import type { SivoPlatform } from "#shared/desktop/keybindings/index.ts"
import { resolveTerminalKeybindingMatch } from "./resolveTerminalKeybindingMatch.ts"
import type { KeyAction, TerminalKeybinding, ZoomCommand } from "./TerminalKeybinding.ts"

export interface KeymapHandlers {
  readonly keybindings: () => readonly TerminalKeybinding[]
  /** Leaves a key to the app when one of its commands has it, and tells so. */
  readonly markShortcutPassThrough: (event: KeyboardEvent) => boolean
  readonly runApplicationCommand: (commandId: string) => void
  readonly send: (text: string) => void
  /** False: the user has given the command's keys to something else. */
  readonly run: (command: ZoomCommand) => boolean
  readonly copy: () => void
  readonly paste: () => void
}

/** Decides on each key before the emulator and the page see it. Gives the function that ends it. */
export function registerKeymap(
  host: HTMLElement,
  platform: SivoPlatform,
  handlers: KeymapHandlers
): () => void {
  const { keydown, keyup } = createTerminalKeybindingPrecedence(host, platform, handlers)
  window.addEventListener("keydown", keydown, true)
  window.addEventListener("keyup", keyup, true)
  return () => {
    window.removeEventListener("keydown", keydown, true)
    window.removeEventListener("keyup", keyup, true)
  }
}

/** A binding of the terminal comes first, then a command of the app, and all other keys are the shell's. */
function createTerminalKeybindingPrecedence(
  host: HTMLElement,
  platform: SivoPlatform,
  handlers: KeymapHandlers
) {
  /** Held keys whose press did something here: the shell must not hear of their release either. */
  const used = new Set<string>()
  const isInside = ({ target }: KeyboardEvent): boolean =>
    target instanceof Node && host.contains(target)

  const keydown = (event: KeyboardEvent): void => {
    used.delete(event.code)
    if (!isInside(event) || event.isComposing) return
    const { action, matched } = resolveTerminalKeybindingMatch(
      platform,
      handlers.keybindings(),
      event
    )
    if (matched && action.type === "pass") return
    if (matched && act(action, handlers)) {
      event.preventDefault()
      event.stopImmediatePropagation()
      used.add(event.code)
      return
    }
    handlers.markShortcutPassThrough(event)
  }
  const keyup = (event: KeyboardEvent): void => {
    if (used.delete(event.code) && isInside(event)) event.stopImmediatePropagation()
  }
  return { keydown, keyup }
}

/** Tells whether the key has done something. */
function act(action: KeyAction, handlers: KeymapHandlers): boolean {
  switch (action.type) {
    case "terminal-command":
      return handlers.run(action.command)
    case "application-command":
      handlers.runApplicationCommand(action.command)
      return true
    case "send":
      handlers.send(action.text)
      return true
    case "copy":
      handlers.copy()
      return true
    case "paste":
      handlers.paste()
      return true
    default:
      return false
  }
}
