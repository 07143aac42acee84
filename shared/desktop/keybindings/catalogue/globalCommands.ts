import { defineSivoKeybinding, DESKTOP_ONLY } from "../keybinding.ts"
import { chord } from "../keyCombo.ts"

/**
 * The commands that work while another program has the focus. Their keys keep clear of AltGr, which
 * Windows reports as Ctrl with Alt: no layout of our languages types a character with K or R.
 */
export const globalCommands = {
  /** Dictates for as long as the keys are held. Linux cannot watch a modifier alone. */
  whisper: defineSivoKeybinding({
    id: "whisper",
    label: "dictate",
    category: "actions",
    scope: "global",
    availability: DESKTOP_ONLY,
    defaults: {
      bindings: [{ type: "modifier", key: "rightCtrl" }],
      platforms: { macos: [{ type: "modifier", key: "fn" }], linux: [chord("space", "mod", "alt")] }
    }
  }),
  recording: defineSivoKeybinding({
    id: "recording",
    label: "record_meeting",
    category: "actions",
    scope: "global",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("r", "mod", "alt")] }
  }),
  showApp: defineSivoKeybinding({
    id: "showApp",
    label: "show_app",
    category: "actions",
    scope: "global",
    availability: DESKTOP_ONLY,
    defaults: { bindings: [chord("k", "mod", "alt")] }
  })
}
