import {
  cn,
  SivoDropdownMenuRadioItem,
  type SivoDropdownMenuRadioItemProps
} from "../../../base/design-system/index.ts"

/** A value in a list of them. */
export const PresentationMenuRadioItem = ({
  className,
  ...itemProps
}: SivoDropdownMenuRadioItemProps) => (
  <SivoDropdownMenuRadioItem
    {...itemProps}
    className={cn("justify-start text-ui-sm font-medium", className)}
  />
)
