import { Fragment, type ReactNode } from "react"
import {
  SivoCombobox,
  SivoComboboxContent,
  SivoComboboxItem,
  SivoComboboxTrigger,
  SivoRadio
} from "../../../base/design-system/index.ts"

export interface SelectorComboboxProps<Item> {
  readonly label: string
  /** Stands there while nothing is chosen. */
  readonly placeholder: string
  readonly searchPlaceholder: string
  readonly items: readonly Item[]
  readonly getKey: (item: Item) => string
  /** What the item is found by. */
  readonly getText: (item: Item) => string
  /** The key of the chosen one. */
  readonly value: string | null
  readonly onSelect: (item: Item) => void
  readonly renderItem: (item: Item) => ReactNode
  readonly isItemDisabled?: (item: Item) => boolean
  readonly hidesMark?: (item: Item) => boolean
  readonly wrapItem?: (entry: ReactNode, item: Item) => ReactNode
  readonly isDisabled?: boolean
  /** After the items, such as what leads to more of them. */
  readonly children?: ReactNode
}

const leaveAsIs = (entry: ReactNode): ReactNode => entry

/** A choice of one that shows in each row whether it is chosen. */
export function SelectorCombobox<Item>({
  label,
  placeholder,
  searchPlaceholder,
  items,
  getKey,
  getText,
  value,
  onSelect,
  renderItem,
  isItemDisabled,
  hidesMark,
  wrapItem = leaveAsIs,
  isDisabled = false,
  children
}: SelectorComboboxProps<Item>) {
  const chosen = items.find((item) => getKey(item) === value)
  return (
    <SivoCombobox
      value={value ?? ""}
      onValueChange={(key) => {
        // The chosen one comes without a key: it can be chosen again, but not taken back.
        const item = key ? items.find((each) => getKey(each) === key) : chosen
        if (item) onSelect(item)
      }}
    >
      <SivoComboboxTrigger aria-label={label} placeholder={placeholder} disabled={isDisabled}>
        {chosen && getText(chosen)}
      </SivoComboboxTrigger>
      <SivoComboboxContent searchPlaceholder={searchPlaceholder}>
        {items.map((item) => {
          const key = getKey(item)
          const entry = (
            <SivoComboboxItem
              value={key}
              keywords={[getText(item)]}
              disabled={isItemDisabled?.(item) === true}
              checkIcon={null}
              contentClassName="flex items-center gap-2"
            >
              <span className="min-w-0 flex-1">{renderItem(item)}</span>
              {hidesMark?.(item) !== true && <SivoRadio checked={key === value} />}
            </SivoComboboxItem>
          )
          return <Fragment key={key}>{wrapItem(entry, item)}</Fragment>
        })}
        {children}
      </SivoComboboxContent>
    </SivoCombobox>
  )
}
