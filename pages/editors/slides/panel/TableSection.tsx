import type { BorderChoice } from "#shared/records/presentations/choices.ts"
import type {
  ElementState,
  SlideState,
  TableCellState
} from "#shared/records/presentations/PresentationState.ts"
import {
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ColorButton } from "../colors/ColorButton.tsx"
import { ColorPicker } from "../colors/ColorPicker.tsx"
import { TableMenuItems } from "../menus/TableMenuItems.tsx"
import { textTools } from "../text/textTools.ts"
import { colorIn } from "../tools/useShapeLook.ts"
import { type TableLines, useTableActions } from "../tools/useTableActions.ts"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

interface TableSectionProps {
  readonly slide: SlideState
  readonly element: ElementState
  /** Whose text is open. Without one, all that follows is for the whole table. */
  readonly cell: TableCellState | undefined
}

const LINES = [
  "all",
  "inner",
  "outer",
  "horizontal",
  "vertical"
] as const satisfies readonly TableLines[]
const BORDER: BorderChoice = { color: { kind: "scheme", scheme: "tx1" }, width: 1, dash: "solid" }

export function TableSection({ slide, element, cell }: TableSectionProps) {
  const t = useTranslations("SlidePanel")
  const actions = useTableActions(slide, element, cell)
  if (!actions) return null
  const cells = cell ? [cell] : (element.table?.cells ?? [])
  const [first] = cells
  const isAlike = cells.every(
    ({ fill }) => JSON.stringify(fill) === JSON.stringify(first?.fill ?? null)
  )
  const border = element.table?.lines.rows.find((line) => line !== null) ?? BORDER
  return (
    <PanelSection title={t(cell ? "cell" : "table")}>
      <PanelRow label={t("fill")}>
        <ColorPicker
          color={isAlike ? colorIn(first?.fill) : null}
          noneLabel={t("no_fill")}
          onPreview={() => {}}
          onChange={(color) => actions.fill(color ? { kind: "solid", color } : { kind: "none" })}
        >
          <ColorButton label={t("fill_color")} color={isAlike ? colorIn(first?.fill) : null} />
        </ColorPicker>
      </PanelRow>
      <PanelRow label={t("tracks")}>
        <SivoDropdownMenu>
          <MenuButton label={t("change")} name={t("tracks")} />
          <SivoDropdownMenuContent {...textTools} align="end">
            <TableMenuItems actions={actions} />
          </SivoDropdownMenuContent>
        </SivoDropdownMenu>
      </PanelRow>
      <PanelRow label={t("borders")}>
        <SivoDropdownMenu>
          <MenuButton label={t("change")} name={t("borders")} />
          <SivoDropdownMenuContent {...textTools} align="end">
            {LINES.map((lines) => (
              <SivoDropdownMenuItem
                key={lines}
                onSelect={() => void actions.drawLines(lines, border)}
              >
                {t(`lines.${lines}`)}
              </SivoDropdownMenuItem>
            ))}
            <SivoDropdownMenuItem onSelect={() => void actions.drawLines("all", null)}>
              {t("lines.none")}
            </SivoDropdownMenuItem>
          </SivoDropdownMenuContent>
        </SivoDropdownMenu>
      </PanelRow>
    </PanelSection>
  )
}

const MenuButton = ({ label, name }: { readonly label: string; readonly name: string }) => (
  <SivoDropdownMenuTrigger asChild>
    <SivoButton variant="secondary" size="sm" aria-label={name}>
      {label}
      <SivoDropdownMenuTriggerChevronIcon />
    </SivoButton>
  </SivoDropdownMenuTrigger>
)
