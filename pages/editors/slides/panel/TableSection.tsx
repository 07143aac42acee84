/*
 * Edits a table at the scale of what is chosen: the cell whose text is open, a selected part, or
 * the whole. chosenRegion turns cell and part into a region, and the actions are made for it, so
 * filling, inserting, removing and drawing borders share one target. The same region picks the
 * cells whose fill is shown. An open cell goes before a selected part in the title and in the
 * choice of controls.
 */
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
import { cellsIn, chosenRegion, type TablePart } from "../tables/tableGrid.ts"
import { textTools } from "../text/textTools.ts"
import { colorIn } from "../tools/useShapeLook.ts"
import { type TableLines, useTableActions } from "../tools/useTableActions.ts"
import { PanelRow, PanelSection } from "./PanelSection.tsx"

interface TableSectionProps {
  readonly slide: SlideState
  readonly element: ElementState
  /** Whose text is open. */
  readonly cell: TableCellState | undefined
  /** What is selected. Without it and a cell, all that follows is for the whole table. */
  readonly part: TablePart | null
}

/**
 * Each entry is also the end of a translation key, so a new one needs its wording.
 */
const LINES = [
  "all",
  "inner",
  "outer",
  "horizontal",
  "vertical"
] as const satisfies readonly TableLines[]
/**
 * Used where no row line can be copied. Its colour is named by scheme and not as a fixed value.
 */
const BORDER: BorderChoice = { color: { kind: "scheme", scheme: "tx1" }, width: 1, dash: "solid" }

/**
 * A selected part narrows the insert and delete menu to its axis. Otherwise axes is undefined and
 * TableMenuItems falls back to both.
 */
export function TableSection({ slide, element, cell, part }: TableSectionProps) {
  const t = useTranslations("SlidePanel")
  const { table } = element
  const region = chosenRegion(table, cell, part)
  const actions = useTableActions(slide, element, region)
  // Stands after useTableActions, since a hook must not be skipped on some renders.
  if (!table || !actions) return null
  // A selected line gets no fill row, and its border menu shrinks to drawing or removing it, both
  // sent as all.
  const isLine = !cell && part?.kind === "line"
  const cells = region ? cellsIn(table.cells, region) : table.cells
  const [first] = cells
  // Equal fills may be separate objects, so they are compared as JSON. One filled cell beside an
  // empty one makes this false, and the picker then shows no colour. With no cells every gives
  // true, which is why first is read with care for undefined.
  const isAlike = cells.every(
    ({ fill }) => JSON.stringify(fill) === JSON.stringify(first?.fill ?? null)
  )
  // New lines take the look of the first row line there is. Column lines are not looked at.
  const border = table.lines.rows.find((line) => line !== null) ?? BORDER
  return (
    <PanelSection title={t(cell ? "cell" : !part ? "table" : isLine ? "line_part" : part.axis)}>
      {!isLine && (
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
      )}
      <PanelRow label={t("tracks")}>
        <SivoDropdownMenu>
          <MenuButton label={t("change")} name={t("tracks")} />
          <SivoDropdownMenuContent {...textTools} align="end">
            <TableMenuItems actions={actions} axes={!cell && part ? [part.axis] : undefined} />
          </SivoDropdownMenuContent>
        </SivoDropdownMenu>
      </PanelRow>
      <PanelRow label={t("borders")}>
        <SivoDropdownMenu>
          <MenuButton label={t("change")} name={t("borders")} />
          <SivoDropdownMenuContent {...textTools} align="end">
            {(isLine ? (["all"] as const) : LINES).map((lines) => (
              <SivoDropdownMenuItem
                key={lines}
                onSelect={() => void actions.drawLines(lines, border)}
              >
                {t(isLine ? "lines.one" : `lines.${lines}`)}
              </SivoDropdownMenuItem>
            ))}
            <SivoDropdownMenuItem onSelect={() => void actions.drawLines("all", null)}>
              {t(isLine ? "lines.not_one" : "lines.none")}
            </SivoDropdownMenuItem>
          </SivoDropdownMenuContent>
        </SivoDropdownMenu>
      </PanelRow>
    </PanelSection>
  )
}

/**
 * Both menus show the same word, so name tells them apart for a screen reader.
 */
const MenuButton = ({ label, name }: { readonly label: string; readonly name: string }) => (
  <SivoDropdownMenuTrigger asChild>
    <SivoButton variant="secondary" size="sm" aria-label={name}>
      {label}
      <SivoDropdownMenuTriggerChevronIcon />
    </SivoButton>
  </SivoDropdownMenuTrigger>
)
