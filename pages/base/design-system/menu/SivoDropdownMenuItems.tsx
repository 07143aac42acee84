/*
 * Draws the rows of a menu, for either kind. The rows that can be chosen take their primitive from
 * `useMenuParts` and their corners from the radius of the content around them, and put a gutter
 * before their text. A row with an icon or a mark carries `data-marked`, and one such row is
 * enough for the styles to open the gutter in the whole menu, so rows need not know of each other.
 * Labels and separators pass to their context versions instead.
 */
import { DropdownMenu, Slot } from "radix-ui"
import type { ComponentProps, ReactNode } from "react"
import { IconChevronRightSm } from "../icons/arrows.ts"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconCheck } from "../icons/marks.tsx"
import { cn } from "../kit/cn.ts"
import { useMenuParts, useMenuPrimitive } from "./menuPrimitive.tsx"
import { useMenuRadius } from "./menuRadius.tsx"
import {
  menuLabelClasses,
  menuLabelInsetClasses,
  menuSeparatorClasses,
  menuVariants
} from "./menuVariants.ts"
import {
  SivoContextMenuLabel,
  SivoContextMenuSeparator,
  type SivoMenuLabelProps
} from "./SivoContextMenu.tsx"

export { SivoContextMenuShortcut as SivoDropdownMenuShortcut } from "./SivoContextMenu.tsx"

export interface SivoDropdownMenuItemProps extends ComponentProps<typeof DropdownMenu.Item> {
  readonly icon?: IconComponent | undefined
  readonly description?: ReactNode
  /** For what cannot be undone. It stands last, after a separator. */
  readonly isDestructive?: boolean | undefined
}

export function SivoDropdownMenuItem({
  icon: Icon,
  description,
  isDestructive,
  onClick,
  className,
  children,
  ...itemProps
}: SivoDropdownMenuItemProps) {
  const { Item } = useMenuParts()
  // `isDestructive` changes only colours; a question before the deed is up to the caller.
  const styles = menuVariants({ radius: useMenuRadius(), isDestructive })
  // Without an icon `data-marked` is undefined and React leaves it out; with one it is empty but
  // present, which is all the gutter's selector asks. With `asChild` the caller's element, such as
  // a link, becomes the row, and `Slottable` hands over its children as `label`, so that gutter
  // and text end up inside the link.
  return (
    <Item
      {...itemProps}
      data-marked={Icon && ""}
      // A script may click an item that is off, and the primitive would pass the click on.
      onClick={itemProps.disabled ? undefined : onClick}
      className={styles.item({ className })}
    >
      <Slot.Slottable child={children}>
        {(label) => (
          <>
            <span className={styles.gutter()}>{Icon && <Icon className={styles.icon()} />}</span>
            <MenuText description={description}>{label}</MenuText>
          </>
        )}
      </Slot.Slottable>
    </Item>
  )
}

export interface SivoDropdownMenuRadioItemProps extends ComponentProps<
  typeof DropdownMenu.RadioItem
> {
  readonly description?: ReactNode
}

export function SivoDropdownMenuRadioItem({
  description,
  className,
  children,
  ...itemProps
}: SivoDropdownMenuRadioItemProps) {
  const { RadioItem } = useMenuParts()
  // Marked even while it is not chosen: otherwise the gutter could open with the first choice and
  // shift the texts.
  return (
    <RadioItem
      {...itemProps}
      data-marked=""
      className={menuVariants({ radius: useMenuRadius() }).item({ className })}
    >
      <CheckMark />
      <MenuText description={description}>{children}</MenuText>
    </RadioItem>
  )
}

export interface SivoDropdownMenuCheckboxItemProps extends ComponentProps<
  typeof DropdownMenu.CheckboxItem
> {
  readonly description?: ReactNode
}

export function SivoDropdownMenuCheckboxItem({
  description,
  className,
  children,
  ...itemProps
}: SivoDropdownMenuCheckboxItemProps) {
  const { CheckboxItem } = useMenuParts()
  // Radix shows the indicator for "indeterminate" as well as for `true`, so both draw the same
  // check mark here.
  return (
    <CheckboxItem
      {...itemProps}
      data-marked=""
      className={menuVariants({ radius: useMenuRadius() }).item({ className })}
    >
      <CheckMark />
      <MenuText description={description}>{children}</MenuText>
    </CheckboxItem>
  )
}

export interface SivoDropdownMenuSubTriggerProps extends ComponentProps<
  typeof DropdownMenu.SubTrigger
> {
  readonly icon?: IconComponent | undefined
}

export function SivoDropdownMenuSubTrigger({
  icon: Icon,
  className,
  children,
  ...triggerProps
}: SivoDropdownMenuSubTriggerProps) {
  const { SubTrigger } = useMenuParts()
  const styles = menuVariants({ radius: useMenuRadius() })
  // The text takes all free width, which pushes the chevron to the end. Its 2 px margin centres 14
  // px on the 18 px of the gutter: (18 - 14) / 2 = 2.
  return (
    <SubTrigger {...triggerProps} data-marked={Icon && ""} className={styles.item({ className })}>
      <span className={styles.gutter()}>{Icon && <Icon className={styles.icon()} />}</span>
      <MenuText>{children}</MenuText>
      <IconChevronRightSm size={14} className="mt-0.5 text-subtle" />
    </SubTrigger>
  )
}

/** Names the items below it. It cannot be chosen. */
export function SivoDropdownMenuLabel({ inset, className, ...labelProps }: SivoMenuLabelProps) {
  // `inset` and `className` go on as they came, because the context label adds the shared classes
  // itself.
  if (useMenuPrimitive() === "context") {
    return <SivoContextMenuLabel {...labelProps} inset={inset} className={className} />
  }
  return (
    <DropdownMenu.Label
      {...labelProps}
      className={cn(menuLabelClasses, inset && menuLabelInsetClasses, className)}
    />
  )
}

export function SivoDropdownMenuSeparator({
  className,
  ...separatorProps
}: ComponentProps<typeof DropdownMenu.Separator>) {
  if (useMenuPrimitive() === "context") {
    return <SivoContextMenuSeparator {...separatorProps} className={className} />
  }
  return (
    <DropdownMenu.Separator {...separatorProps} className={cn(menuSeparatorClasses, className)} />
  )
}

interface MenuTextProps {
  readonly description?: ReactNode
  readonly children?: ReactNode
}

/**
 * `min-w-0` lets a long text wrap instead of widening the row. The description stands outside the
 * label's span, so it begins below both the text and its shortcut.
 */
function MenuText({ description, children }: MenuTextProps) {
  return (
    <span className="min-w-0 flex-1">
      <span className={text.label()}>{children}</span>
      {description && <span className={text.description()}>{description}</span>}
    </span>
  )
}

/**
 * Made once for all rows, as these slots do not depend on the radius. A slot that comes to vary by
 * it must be read inside the component.
 */
const text = menuVariants()

/**
 * Must stand inside a radio or checkbox row, whose state decides whether the indicator is drawn.
 * The span around it stays either way and keeps the width.
 */
function CheckMark() {
  const { ItemIndicator } = useMenuParts()
  return (
    <span className={text.gutter()}>
      <ItemIndicator asChild>
        <IconCheck className={text.icon({ className: "text-default" })} />
      </ItemIndicator>
    </span>
  )
}
