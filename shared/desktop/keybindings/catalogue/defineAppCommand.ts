import {
  defineSivoKeybinding,
  DESKTOP_AND_WEB,
  DESKTOP_ONLY,
  type SivoKeybinding
} from "../keybinding.ts"
import { chord } from "../keyCombo.ts"

/** A command of the whole app, on desktop and web unless it says otherwise. */
export function defineAppCommand(
  command: Omit<SivoKeybinding, "scope" | "boundary" | "availability"> &
    Partial<Pick<SivoKeybinding, "availability">>
): SivoKeybinding {
  return defineSivoKeybinding({ scope: "application", availability: DESKTOP_AND_WEB, ...command })
}

/** Browsers on a Mac keep Command with Shift and a digit, hence Control there. */
export function defineGoToSurface(id: string, label: string, digit: string): SivoKeybinding {
  return defineAppCommand({
    id,
    label,
    category: "modes",
    defaults: {
      bindings: [chord(digit, "mod", "shift")],
      environments: { web: { bindings: [chord(digit, "ctrl", "shift")] } }
    }
  })
}

export function defineGoToSession(number: number): SivoKeybinding {
  return defineAppCommand({
    id: `goToSession${number}`,
    label: `go_to_session_${number}`,
    category: "session",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord(String(number), "mod")] },
    hiddenFromPalette: true
  })
}
