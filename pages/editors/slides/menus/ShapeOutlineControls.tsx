/*
 * Offers dash patterns and line widths for a shape's outline as two toggle groups, each option
 * drawn as a small sample line. Both groups read the current style from the props and report
 * through one change function, which merges the choice with what visibleOutline returns for the
 * shape. No state is kept here, so a new choice shows once the parent passes the new style down.
 */
import type { ReactNode } from "react"
import type { DashChoice } from "#shared/records/presentations/choices.ts"
import type { ShapeStyleState } from "#shared/records/presentations/PresentationState.ts"
import { SivoToggleGroup, SivoToggleGroupItem } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { isDrawn, type ShapeStylePatch, visibleOutline } from "../tools/useShapeLook.ts"
import { LinePreview } from "./LinePreview.tsx"

interface ShapeOutlineControlsProps {
  readonly shapeStyle: ShapeStyleState
  readonly onShapeStyle: (patch: ShapeStylePatch) => unknown
}

/** In widths of the line, as files mean them. */
const DASHES = [
  ["solid", []],
  ["dash", [4, 3]],
  ["sysDot", [1, 1]],
  ["dashDot", [4, 3, 1, 3]]
] as const satisfies readonly (readonly [DashChoice, readonly number[]])[]

/** In points. */
const WIDTHS = [0.5, 1, 2, 3, 6]

/** Which line a shape has around it. Whoever chooses one for a shape without any gives it that. */
export function ShapeOutlineControls({ shapeStyle, onShapeStyle }: ShapeOutlineControlsProps) {
  const t = useTranslations("SlideMenus")
  // Without a drawn outline both groups get an empty value, which matches no option, so none looks
  // chosen even though the style still has a dash and a width.
  const hasOutline = isDrawn(shapeStyle.outline)
  // The patch is spread last, so the dash or width just chosen wins over the same field from
  // visibleOutline.
  const change = (patch: ShapeStylePatch): void =>
    void onShapeStyle({ ...visibleOutline(shapeStyle), ...patch })
  // Dash samples are all two units wide, so [4, 3] is drawn as "8 6". Width samples have no gaps
  // and use their own width. Toggle values are strings, hence "0.5" is turned back into a number.
  return (
    <div className="flex flex-wrap gap-2">
      <SivoToggleGroup
        aria-label={t("dash")}
        value={hasOutline ? shapeStyle.outlineDash : ""}
        onValueChange={(dash) => change({ outlineDash: dash as DashChoice })}
      >
        {DASHES.map(([dash, dashes]) => (
          <OutlineOption key={dash} value={dash} label={t(`dashes.${dash}`)}>
            <LinePreview dashes={dashes} width={2} />
          </OutlineOption>
        ))}
      </SivoToggleGroup>
      <SivoToggleGroup
        aria-label={t("width")}
        value={hasOutline ? String(shapeStyle.outlineWidth) : ""}
        onValueChange={(width) => change({ outlineWidth: Number(width) })}
      >
        {WIDTHS.map((width) => (
          <OutlineOption
            key={width}
            value={String(width)}
            label={t("points_value", { value: width })}
          >
            <LinePreview dashes={[]} width={width} />
          </OutlineOption>
        ))}
      </SivoToggleGroup>
    </div>
  )
}

interface OutlineOptionProps {
  readonly label: string
  readonly value: string
  readonly children: ReactNode
}

/**
 * The sample line is hidden from assistive technology, so the label has to name the option, and it
 * serves as the tooltip as well.
 */
const OutlineOption = ({ label, value, children }: OutlineOptionProps) => (
  <SivoToggleGroupItem value={value} aria-label={label} title={label} className="px-1.5">
    {children}
  </SivoToggleGroupItem>
)
