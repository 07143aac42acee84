/*
 * Shows the settings for shapes or lines, all read from one ShapeLook. With canFill there is a
 * fill row and the stroke is called an outline; without it the section is titled as a line and the
 * stroke row is called colour. Arrow switches and the corner menu appear only if the look has
 * values for them. Changes go back through the same look, by its pickers or by onShapeStyle.
 */
import {
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger,
  SivoSwitch
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { CornerRadiusItems } from "../menus/CornerRadiusItems.tsx"
import { IconCornerRadius } from "../menus/icons.ts"
import { ShapeOutlineControls } from "../menus/ShapeOutlineControls.tsx"
import { textTools } from "../text/textTools.ts"
import { FillPicker, OutlinePicker } from "../tools/ShapeColorPickers.tsx"
import { colorIn, type ShapeLook } from "../tools/useShapeLook.ts"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

/** Fill, line and corners of shapes, or the look of lines. */
export function ShapeSection({ look }: { readonly look: ShapeLook }) {
  const t = useTranslations("SlidePanel")
  const says = useTranslations("SlideMenus")
  // The corner row tests cornerRadius against undefined and not for truth, because a radius of 0
  // is a value too and keeps its row. The button shows one decimal: 7.26 becomes 72.6, is rounded
  // to 73 and reads 7.3. An arrow switch sends just its own end, so the other is not mentioned in
  // the patch.
  const { style, canFill, cornerRadius, onShapeStyle } = look
  return (
    <PanelSection title={t(canFill ? "shape" : "line")}>
      {canFill && (
        <PanelRow label={t("fill")}>
          <FillPicker look={look}>
            <ColorButton label={t("fill_color")} color={colorIn(style.fill)} />
          </FillPicker>
        </PanelRow>
      )}
      <PanelRow label={t(canFill ? "outline" : "color")}>
        <OutlinePicker look={look}>
          <ColorButton label={t("line_color")} color={colorIn(style.outline)} />
        </OutlinePicker>
      </PanelRow>
      <ShapeOutlineControls shapeStyle={style} onShapeStyle={onShapeStyle} />
      {style.arrows &&
        (["start", "end"] as const).map((end) => (
          <PanelRow key={end} label={t(`arrows.${end}`)}>
            <SivoSwitch
              aria-label={t(`arrows.${end}`)}
              checked={style.arrows![end]}
              onCheckedChange={(hasArrow) => void onShapeStyle({ arrows: { [end]: hasArrow } })}
            />
          </PanelRow>
        ))}
      {cornerRadius !== undefined && (
        <PanelRow label={t("corners")}>
          <SivoDropdownMenu>
            <SivoDropdownMenuTrigger asChild>
              <SivoButton variant="secondary" size="sm" icon={IconCornerRadius}>
                {says("points_value", { value: Math.round(cornerRadius * 10) / 10 })}
              </SivoButton>
            </SivoDropdownMenuTrigger>
            <SivoDropdownMenuContent {...textTools} align="end" className="min-w-32">
              <CornerRadiusItems cornerRadius={cornerRadius} onShapeStyle={onShapeStyle} />
            </SivoDropdownMenuContent>
          </SivoDropdownMenu>
        </PanelRow>
      )}
    </PanelSection>
  )
}
