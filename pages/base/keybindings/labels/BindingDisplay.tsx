/*
 * Draws a key combo as a row of key caps. The combo is split into parts for the platform, a side
 * marker at the end of a part is cut off and shown as a small translated word, and the rest is
 * named in the app's language.
 */
import {
  SIVO_SIDE_MARKERS,
  sivoKeyComboParts,
  type SivoKeyCombo,
  type SivoPlatform
} from "#shared/desktop/keybindings/index.ts"
import { SivoTypographySpan } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { useKeyNames } from "./useKeyNames.ts"

export interface BindingDisplayProps {
  readonly binding: SivoKeyCombo
  readonly platform: SivoPlatform
}

const SIDES = new Map<string, "left" | "right">([
  [SIVO_SIDE_MARKERS.left, "left"],
  [SIVO_SIDE_MARKERS.right, "right"]
])

/** One key cap for each key to press. */
export function BindingDisplay({ binding, platform }: BindingDisplayProps) {
  const t = useTranslations("Keybindings.sides")
  const nameKeys = useKeyNames()
  return (
    <span data-slot="shortcut" dir="ltr" className="inline-flex gap-1">
      {sivoKeyComboParts(binding, platform).map((part) => {
        // Compares just the last UTF-16 unit, so a marker has to be one unit long to be found. A
        // part without a marker is drawn whole.
        const side = SIDES.get(part.slice(-1))
        return (
          <kbd
            key={part}
            className="inline-flex h-5 min-w-5 items-center justify-center gap-1 rounded-sm px-1.5 font-sans text-ui-xs text-default inset-ring inset-ring-control"
          >
            {nameKeys(side === undefined ? part : part.slice(0, -1))}
            {side !== undefined && (
              <SivoTypographySpan size="2xs" variant="muted">
                {t(side)}
              </SivoTypographySpan>
            )}
          </kbd>
        )
      })}
    </span>
  )
}
