import { createContext, use } from "react"
import type { SivoKeyboardLayout } from "#shared/desktop/keybindings/index.ts"
import type { CommandHandlers } from "./dispatch/CommandHandlers.ts"
import type { SivoKeymapResolver } from "./keymap/SivoKeymapResolver.ts"

/** What decides which keys a command has, and what they are called. */
export interface CommandBindingSources {
  readonly keymap: SivoKeymapResolver
  readonly layout: SivoKeyboardLayout
}

export const HandlersContext = createContext<CommandHandlers | null>(null)
export const SourcesContext = createContext<CommandBindingSources | null>(null)

/** The page's registry of what can be done on command. */
export function useCommandHandlers(): CommandHandlers {
  return required(use(HandlersContext), "useCommandHandlers")
}

export function useCommandBindingSources(): CommandBindingSources {
  return required(use(SourcesContext), "useCommandBindingSources")
}

function required<Value>(value: Value | null, hook: string): Value {
  if (value === null) throw new Error(`${hook} must be used within a SivoKeybindingProvider`)
  return value
}
