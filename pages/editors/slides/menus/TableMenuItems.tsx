import {
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { TableActions } from "../tools/useTableActions.ts"

/** Rows and columns that come and go. */
export function TableMenuItems({ actions }: { readonly actions: TableActions }) {
  const t = useTranslations("SlideMenus.table")
  return (
    <>
      {(["row", "column"] as const).map((axis) =>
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
      {(["row", "column"] as const).map((axis) => (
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
