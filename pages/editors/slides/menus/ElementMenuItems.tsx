/*
 * Builds the menu for the selected elements, from the most specific entries to the most general.
 * Table, picture and order entries appear only when a single element is selected, while deleting
 * is offered for any number and disabled where the selection does not allow it. Choices go to the
 * deck's interaction, to the table actions or to the picture replacement, and none of them is
 * awaited here.
 */
import type {
  ElementState,
  SlideState,
  TableCellState
} from "#shared/records/presentations/PresentationState.ts"
import {
  IconImage,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { canReplacePicture, usePictureReplacement } from "../insert/usePictureReplacement.ts"
import { canDeletePresentationElements, ELEMENT_ORDERS } from "../selection/SlideInteraction.ts"
import { useSelection } from "../selection/useSelection.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { chosenRegion } from "../tables/tableGrid.ts"
import { useTableActions } from "../tools/useTableActions.ts"
import { ORDER_ICONS } from "./icons.ts"
import { TableMenuItems } from "./TableMenuItems.tsx"

interface ElementMenuItemsProps {
  readonly slide: SlideState
  /** All that is selected. */
  readonly elements: readonly [ElementState, ...ElementState[]]
  /** Of the only one, where somebody has pressed. */
  readonly cell: TableCellState | undefined
}

/** What can be done with what is selected. */
export function ElementMenuItems({ slide, elements, cell }: ElementMenuItemsProps) {
  const t = useTranslations("SlidePanel")
  const { interaction } = useOpenDeck().session
  // The props type demands at least one element, so first is always there, and the hooks below can
  // be called with it whatever the selection holds.
  const [first, ...others] = elements
  // Counts for the entries only where no cell was pressed: the table entries are then limited to
  // the axis of this part. With a cell, no axes are passed.
  const part = useSelection().tablePart
  // Called even when several elements are selected, because hooks must run in the same order on
  // each render. The check of isAlone keeps the result off the menu in that case.
  const table = useTableActions(slide, first, chosenRegion(first.table, cell, part))
  const replacePicture = usePictureReplacement()
  const isAlone = others.length === 0
  return (
    <>
      {table && isAlone && (
        <>
          {cell &&
            (["row", "column"] as const).map((axis) => (
              <SivoDropdownMenuItem
                key={axis}
                onSelect={() =>
                  interaction.selectTablePart(first, {
                    kind: "track",
                    axis,
                    index: cell.tableRegion[axis].from
                  })
                }
              >
                {t(`select.${axis}`)}
              </SivoDropdownMenuItem>
            ))}
          <TableMenuItems actions={table} axes={!cell && part ? [part.axis] : undefined} />
          <SivoDropdownMenuSeparator />
        </>
      )}
      {isAlone && canReplacePicture(first) && (
        <>
          <SivoDropdownMenuItem icon={IconImage} onSelect={() => void replacePicture(slide, first)}>
            {t("replace_picture")}
          </SivoDropdownMenuItem>
          <SivoDropdownMenuSeparator />
        </>
      )}
      {isAlone && (
        <>
          {ELEMENT_ORDERS.map((order) => (
            <SivoDropdownMenuItem
              key={order}
              icon={ORDER_ICONS[order]}
              onSelect={() => void interaction.orderSelection(order)}
            >
              {t(`orders.${order}`)}
            </SivoDropdownMenuItem>
          ))}
          <SivoDropdownMenuSeparator />
        </>
      )}
      <SivoDropdownMenuItem
        icon={IconTrash}
        isDestructive
        disabled={!canDeletePresentationElements(elements)}
        onSelect={() => void interaction.deleteSelection()}
      >
        {t("delete")}
      </SivoDropdownMenuItem>
    </>
  )
}
