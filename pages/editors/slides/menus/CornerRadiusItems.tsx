/*
 * Lists fixed corner radii as a radio group and reports the chosen one as a style patch. The
 * radius itself is held by the parent: a current value that is not in the list, such as 5, leaves
 * no item marked.
 */
import { SivoDropdownMenuRadioGroup } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ShapeStylePatch } from "../tools/useShapeLook.ts"
import { PresentationMenuRadioItem } from "./PresentationMenuRadioItem.tsx"

/** In points. */
const PRESENTATION_CORNER_RADII = [0, 2, 4, 8, 12, 16, 24, 36, 48]

interface CornerRadiusItemsProps {
  readonly cornerRadius: number
  readonly onShapeStyle: (patch: ShapeStylePatch) => unknown
}

export function CornerRadiusItems({ cornerRadius, onShapeStyle }: CornerRadiusItemsProps) {
  const t = useTranslations("SlideMenus")
  return (
    <SivoDropdownMenuRadioGroup
      value={String(cornerRadius)}
      onValueChange={(value) => {
        // Radio values are strings, so "8" becomes 8 again before it is compared. Choosing the
        // current radius sends no patch.
        if (Number(value) !== cornerRadius) onShapeStyle({ cornerRadius: Number(value) })
      }}
    >
      {PRESENTATION_CORNER_RADII.map((radius) => (
        <PresentationMenuRadioItem key={radius} value={String(radius)} className="tabular-nums">
          {t("points_value", { value: radius })}
        </PresentationMenuRadioItem>
      ))}
    </SivoDropdownMenuRadioGroup>
  )
}
