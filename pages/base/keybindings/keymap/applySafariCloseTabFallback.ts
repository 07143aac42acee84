import { appCommands, type SivoKeyCombo } from "#shared/desktop/keybindings/index.ts"
import type { SivoKeymapResolver } from "./SivoKeymapResolver.ts"

/** Safari closes all its other tabs on Option, Command and W, so that the app takes Control there. */
export function applySafariCloseTabFallback(resolver: SivoKeymapResolver): SivoKeymapResolver {
  if (resolver.platform !== "macos" || !isSafari(navigator.userAgent)) return resolver
  return {
    ...resolver,
    resolve(command) {
      const resolved = resolver.resolve(command)
      if (command.id !== appCommands.closeTab.id || !resolved?.available) return resolved
      return { ...resolved, bindings: resolved.bindings.map(withControl) }
    }
  }
}

function withControl(binding: SivoKeyCombo): SivoKeyCombo {
  if (binding.type === "modifier" || binding.key !== "w") return binding
  const isSafariKeys = binding.modifiers.includes("meta") && binding.modifiers.includes("alt")
  return isSafariKeys ? { ...binding, modifiers: ["ctrl", "alt"] } : binding
}

/** Other browsers name Safari too, and themselves beside it. */
function isSafari(userAgent: string): boolean {
  return /Safari\//.test(userAgent) && !/Chrom|Edg|Android|FxiOS|OPR/.test(userAgent)
}
