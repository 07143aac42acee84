/*
 * Draws a menu in which several categories can be ticked, with the current choice as the button's
 * text. It keeps no selection of its own: each tick hands a new list to the caller, and the text
 * and the ticks follow from the list that comes back.
 */
import {
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuCheckboxItem,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ConnectorCategory } from "../../../parts/connectors/index.ts"

export interface CategoryFilterProps {
  readonly categories: readonly ConnectorCategory[]
  /** None shows all. */
  readonly selected: readonly ConnectorCategory[]
  /**
   * Gets the whole new selection, not just the category that changed. A newly ticked one goes to
   * the end, and clearing gives an empty list.
   */
  readonly onSelectedChange: (selected: readonly ConnectorCategory[]) => void
}

export function CategoryFilter({ categories, selected, onSelectedChange }: CategoryFilterProps) {
  const t = useTranslations("Connections.categories")
  // Undefined when nothing is selected, which picks the text for all and also hides the entry that
  // clears.
  const [only, ...others] = selected
  // One category is shown by its own name and more by their number: with three selected, others
  // holds two and the count passed is 3.
  const choice = !only
    ? t("all")
    : others.length === 0
      ? t(only)
      : t("several", { count: selected.length })
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" aria-label={`${t("label")}: ${choice}`}>
          {choice}
          <SivoDropdownMenuTriggerChevronIcon />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {categories.map((category) => (
          <SivoDropdownMenuCheckboxItem
            key={category}
            checked={selected.includes(category)}
            onCheckedChange={(isSelected) =>
              onSelectedChange(
                isSelected
                  ? [...selected, category]
                  : selected.filter((other) => other !== category)
              )
            }
            // Several can be chosen at once.
            onSelect={(event) => event.preventDefault()}
          >
            {t(category)}
          </SivoDropdownMenuCheckboxItem>
        ))}
        {only && (
          <>
            <SivoDropdownMenuSeparator />
            <SivoDropdownMenuItem onSelect={() => onSelectedChange([])}>
              {t("clear")}
            </SivoDropdownMenuItem>
          </>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
