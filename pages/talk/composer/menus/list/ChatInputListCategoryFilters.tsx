/*
 * Shows the categories of a list as a strip of pill tabs and reports which one is chosen. The
 * choice itself is held by the caller: a press goes out through the callback, and the strip
 * changes once the new value comes back in. The same key handler as in the rows and the search
 * joins the tabs to the walk by keyboard.
 */
import { SivoTabs, SivoTabsList, SivoTabsTrigger } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"
import { walkKeys } from "../keys/walkKeys.ts"

export interface CategoryFilter<Value extends string = string> {
  readonly value: Value
  readonly label: string
}

export interface ChatInputListCategoryFiltersProps<Value extends string> {
  readonly categories: readonly CategoryFilter<Value>[]
  readonly value: Value
  readonly onValueChange: (value: Value) => void
}

export function ChatInputListCategoryFilters<Value extends string>({
  categories,
  value,
  onValueChange
}: ChatInputListCategoryFiltersProps<Value>) {
  const t = useTranslations("Chat.chat_input.list")
  // The tabs report a plain string. Looking it up among the categories gives the narrower type
  // back without a cast, and a string that belongs to none of them is dropped.
  const choose = (chosen: string) => {
    const category = categories.find((each) => each.value === chosen)
    if (category) onValueChange(category.value)
  }
  return (
    <SivoTabs
      variant="pill"
      aria-label={t("categories")}
      value={value}
      onValueChange={choose}
      onKeyDown={onKeyDown}
      className="shrink-0 overflow-x-auto p-1"
    >
      <SivoTabsList>
        {categories.map((category) => (
          <SivoTabsTrigger key={category.value} value={category.value}>
            {category.label}
          </SivoTabsTrigger>
        ))}
      </SivoTabsList>
    </SivoTabs>
  )
}

const onKeyDown = makeKeyboardNavigationHandler(walkKeys)
