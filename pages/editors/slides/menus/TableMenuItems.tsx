/*
 * Lists entries that insert a row or column before or after the current place and, below a
 * separator, those that delete one. Both groups are built from axes: the default gives four
 * inserts and two deletes, a single axis gives two and one. The changes themselves are left to
 * actions.
 */
import {
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TableAxis } from "../tables/tableGrid.ts"
import type { TableActions } from "../tools/useTableActions.ts"

interface TableMenuItemsProps {
  readonly actions: TableActions
  /** With a row selected it is about rows alone. */
  readonly axes?: readonly TableAxis[] | undefined
}

/**
 * Kept outside the component, so the default is the same array on each render.
 */
const BOTH = ["row", "column"] as const

/** Rows and columns that come and go. */
export function TableMenuItems({ actions, axes = BOTH }: TableMenuItemsProps) {
  const t = useTranslations("SlideMenus.table")
  return (
    <>
      {axes.map((axis) =>
        (["before", "after"] as const).map((side) => (
          <SivoDropdownMenuItem
            key={`${axis} ${side}`}
            onSelect={() => void actions.insert(axis, side)}
          >
            {t(`${axis}_${side}`)}
          </SivoDropdownMenuItem>
        ))
      )}
      <SivoDropdownMenuSeparator />
      {axes.map((axis) => (
        <SivoDropdownMenuItem
          key={axis}
          isDestructive
          disabled={!actions.canRemove(axis)}
          onSelect={() => void actions.remove(axis)}
        >
          {t(`${axis}_delete`)}
        </SivoDropdownMenuItem>
      ))}
    </>
  )
}
