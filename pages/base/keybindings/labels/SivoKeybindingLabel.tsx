import type { SivoKeybinding } from "#shared/desktop/keybindings/index.ts"
import { SivoTypographySpan } from "../../design-system/index.ts"
import { useSivoKeybindingLabel } from "./labelHooks.ts"

/** A command's keys beside its name, such as in a tooltip. Nothing for a command without keys. */
export function SivoKeybindingLabel({ keybinding }: { readonly keybinding: SivoKeybinding }) {
  const { primary } = useSivoKeybindingLabel(keybinding)
  return (
    primary !== null && (
      <SivoTypographySpan
        data-slot="shortcut"
        dir="ltr"
        size="xs"
        variant="hint"
        className="tracking-wider whitespace-nowrap"
      >
        {primary}
      </SivoTypographySpan>
    )
  )
}
