/*
 * Shows a group of controls for each filtered column, and nothing when there is none. It keeps no
 * state: the filters live in the table's columns, where each control writes a whole new filter
 * with setFilterValue, and the next render reads them again. Setting undefined takes a filter
 * away. The field for the value appears only with operators that compare with one.
 */
import {
  IconXmark,
  SivoButton,
  SivoInput,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { FileTable } from "../grid/useFileTable.ts"
import { comparesWithValue, filterOperators, isFilterOperator } from "./FilterOperator.ts"
import type { CellFilter } from "./matchesFilter.ts"

export interface FilterBarProps {
  readonly table: FileTable
  /** Of the columns, in their order. */
  readonly names: readonly string[]
}

/** The filters of a table, each with what it compares. */
export function FilterBar({ table, names }: FilterBarProps) {
  const t = useTranslations("TableEditor")
  // The index is taken before unfiltered columns drop out, so it still fits names: with a filter
  // on the third column alone, index is 2 and names[2] is shown. A filter with an empty value is
  // an object too, so it stays here and can be filled in.
  const filtered = table.getAllLeafColumns().flatMap((column, index) => {
    const filter = column.getFilterValue() as CellFilter | undefined
    return filter ? [{ column, filter, name: names[index]! }] : []
  })
  if (filtered.length === 0) return null
  return (
    <div className="flex shrink-0 flex-wrap gap-x-4 gap-y-2 border-b border-default px-3 py-2">
      {filtered.map(({ column, filter, name }) => (
        <div key={column.id} className="flex min-w-0 flex-wrap items-center gap-1.5">
          <SivoTypographySpan size="sm" className="max-w-40 truncate">
            {name}
          </SivoTypographySpan>
          <SivoSelect
            value={filter.operator}
            onValueChange={(operator) => {
              // What the select hands over is checked before it becomes an operator. The value is
              // kept: "12" is still there after a change to is_empty and back.
              if (isFilterOperator(operator)) column.setFilterValue({ ...filter, operator })
            }}
          >
            <SivoSelectTrigger
              size="xs"
              aria-label={t("filter_operator", { name })}
              className="w-auto"
            />
            <SivoSelectContent>
              {filterOperators.map((operator) => (
                <SivoSelectItem key={operator} value={operator}>
                  {t(`operators.${operator}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
          {comparesWithValue(filter.operator) && (
            <SivoInput
              size="xs"
              autoFocus
              dir="auto"
              aria-label={t("filter_value", { name })}
              value={filter.value}
              onChange={({ target }) => column.setFilterValue({ ...filter, value: target.value })}
              className="w-32"
            />
          )}
          <SivoButton
            variant="ghost"
            size="xs"
            mode="icon-only"
            icon={IconXmark}
            aria-label={t("remove_filter", { name })}
            onClick={() => column.setFilterValue(undefined)}
          />
        </div>
      ))}
    </div>
  )
}
