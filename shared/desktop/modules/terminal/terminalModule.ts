import { Schema } from "effect"
import { terminalSettingsCodec } from "../../terminal/index.ts"
import { defineOskaModule } from "../OskaModule.ts"
import { TerminalRpcs } from "./TerminalRpcs.ts"

const shell = Schema.optionalKey(Schema.String)

/** What a terminal's tab is opened with: a command for its prompt, or nothing. */
export const TerminalPanelInput = Schema.Struct({
  prefill: Schema.optionalKey(Schema.String),
  shell
})

export const terminalModule = defineOskaModule({
  id: "terminal",
  scopes: ["session"],
  rpc: TerminalRpcs,
  panels: {
    terminal: {
      title: "panel_title",
      location: "right",
      allowMultiple: true,
      openCommandId: "openTerminal",
      input: TerminalPanelInput
    }
  },
  commands: {
    /** Opens a terminal with a command at its prompt. The user runs it, or does not. */
    paste_command: {
      title: "command_paste_title",
      description: "command_paste_description",
      input: Schema.Struct({ command: Schema.String, shell })
    }
  },
  settings: terminalSettingsCodec
})
