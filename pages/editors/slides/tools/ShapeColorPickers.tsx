/*
 * Fits the colour picker to the fill and the outline of a shape. Both pickers take the current
 * colour from the look, preview under the name of the part, and write the choice back through
 * onShapeStyle. The picker's null for no colour becomes the kind "none" on the way.
 */
import type { ReactElement } from "react"
import type { ColorChoice, FillChoice } from "#shared/records/presentations/choices.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import { colorIn, type ShapeLook } from "./useShapeLook.ts"

interface ShapeColorPickerProps {
  readonly look: ShapeLook
  /** What opens it. */
  readonly children: ReactElement
}

const fillOf = (color: ColorChoice | null): FillChoice =>
  color ? { kind: "solid", color } : { kind: "none" }

export function FillPicker({ look, children }: ShapeColorPickerProps) {
  const t = useTranslations("SlidePanel")
  return (
    <ColorPicker
      color={colorIn(look.style.fill)}
      noneLabel={t("no_fill")}
      onPreview={(color) => look.previewColor("fill", color)}
      onChange={(color) => look.onShapeStyle({ fill: fillOf(color) })}
    >
      {children}
    </ColorPicker>
  )
}

/**
 * Where canFill is false the spread adds nothing, so the picker gets no noneLabel at all.
 */
export function OutlinePicker({ look, children }: ShapeColorPickerProps) {
  const t = useTranslations("SlidePanel")
  return (
    <ColorPicker
      color={colorIn(look.style.outline)}
      // A line without one would be gone.
      {...(look.canFill && { noneLabel: t("no_outline") })}
      onPreview={(color) => look.previewColor("outline", color)}
      onChange={(color) => look.onShapeStyle({ outline: fillOf(color) })}
    >
      {children}
    </ColorPicker>
  )
}
