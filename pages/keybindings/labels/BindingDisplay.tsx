/*
 * Splits a key combination into parts for the platform and draws each as a cap. A part that ends
 * in a side marker loses that character and gets a small, muted label for the side instead.
 */
import texts from "#shared/keybindings/en.json"
import {
  SIVO_SIDE_MARKERS,
  sivoKeyComboParts,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/keybindings/index.ts"
import { SivoTypographySpan } from "../../design-system/index.ts"

export interface BindingDisplayProps {
  readonly binding: SivoKeyCombo
  readonly platform: SivoPlatform
}

const SIDES: ReadonlyMap<string, string> = new Map([
  [SIVO_SIDE_MARKERS.left, texts.Keybindings.sides.left],
  [SIVO_SIDE_MARKERS.right, texts.Keybindings.sides.right]
])

/** One key cap for each key to press. */
export function BindingDisplay({ binding, platform }: BindingDisplayProps) {
  // The direction is fixed, so the caps keep the order of the parts on right-to-left pages too.
  return (
    <span data-slot="shortcut" dir="ltr" className="inline-flex gap-1">
      {sivoKeyComboParts(binding, platform).map((part) => {
        // Only the last character is looked up, so a marker has to be a single one.
        const side = SIDES.get(part.slice(-1))
        return (
          <kbd
            key={part}
            className="inline-flex h-5 min-w-5 items-center justify-center gap-1 rounded-sm px-1.5 font-sans text-ui-xs text-default inset-ring inset-ring-control"
          >
            {side === undefined ? part : part.slice(0, -1)}
            {side !== undefined && (
              <SivoTypographySpan size="2xs" variant="muted">
                {side}
              </SivoTypographySpan>
            )}
          </kbd>
        )
      })}
    </span>
  )
}
