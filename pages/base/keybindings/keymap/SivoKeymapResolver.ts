import {
  resolveSivoKeybinding,
  type SivoKeybinding,
  type SivoKeymap,
  type SivoPlatform,
  type SivoResolvedKeybinding
} from "#shared/desktop/keybindings/index.ts"

/** The keys of all commands, as the page asks for them. */
export interface SivoKeymapResolver {
  readonly platform: SivoPlatform
  /** Nothing while the keys are not known. */
  readonly resolve: (command: SivoKeybinding) => SivoResolvedKeybinding | undefined
}

/** Of the keymap that the main process keeps. */
export function sivoResolvedKeymap({ platform, bindings }: SivoKeymap): SivoKeymapResolver {
  return {
    platform,
    resolve({ id }) {
      const own = bindings[id]
      return { available: own !== undefined, bindings: own ?? [] }
    }
  }
}

/** In a plain browser, where nobody can change them. */
export function sivoWebKeymap(platform: SivoPlatform): SivoKeymapResolver {
  const context = { environment: "web", platform } as const
  return { platform, resolve: (command) => resolveSivoKeybinding(command, context) }
}

export function pendingKeymap(platform: SivoPlatform): SivoKeymapResolver {
  return { platform, resolve: () => undefined }
}
