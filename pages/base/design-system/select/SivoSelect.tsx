/*
 * Builds a select from Radix parts: the root holds the value and the open state, the trigger shows
 * the chosen item's text, and the content lists the items in a popup. The parts find each other
 * through Radix's context, so they must stand inside one `SivoSelect`. The looks come from one
 * shared set of variants.
 */
import { Select } from "radix-ui"
import type { ComponentProps, ReactNode } from "react"
import { useControlTexts } from "../field/controlTexts.ts"
import { IconChevronDownSm } from "../icons/arrows.ts"
import { IconCheck } from "../icons/marks.tsx"
import { cn } from "../kit/cn.ts"
import type { VariantProps } from "../kit/tv.ts"
import { menuLabelClasses, menuLabelInsetClasses } from "../menu/menuVariants.ts"
import { selectVariants } from "./selectVariants.ts"

/**
 * Made once for all selects, without a size. The trigger passes its own size when it asks for its
 * classes.
 */
const styles = selectVariants()

/** A choice of one among many, in the place of one. */
export const SivoSelect = Select.Root

export interface SivoSelectTriggerProps
  extends
    Omit<ComponentProps<typeof Select.Trigger>, "children">,
    Pick<VariantProps<typeof selectVariants>, "size"> {
  readonly placeholder?: ReactNode
}

export function SivoSelectTrigger({
  size,
  placeholder,
  className,
  ...triggerProps
}: SivoSelectTriggerProps) {
  const controlTexts = useControlTexts(triggerProps)
  return (
    <Select.Trigger
      {...triggerProps}
      {...controlTexts}
      className={styles.trigger({ size, className })}
    >
      <span className="min-w-0 truncate">
        <Select.Value placeholder={placeholder} />
      </span>
      <IconChevronDownSm
        aria-hidden
        size={14}
        className="transition-transform [[data-state=open]>&]:rotate-180"
      />
    </Select.Trigger>
  )
}

export function SivoSelectContent({
  className,
  children,
  ...contentProps
}: ComponentProps<typeof Select.Content>) {
  // The portal takes the list out of the trigger's surroundings, so that no scrolling parent clips
  // it. The offsets work only with the "popper" position, which also provides the trigger's width
  // that the list's minimum width uses. A caller who changes the position loses both.
  return (
    <Select.Portal>
      <Select.Content
        position="popper"
        sideOffset={4}
        collisionPadding={8}
        {...contentProps}
        className={styles.base({ className })}
      >
        <Select.Viewport>{children}</Select.Viewport>
      </Select.Content>
    </Select.Portal>
  )
}

export function SivoSelectItem({
  className,
  children,
  ...itemProps
}: ComponentProps<typeof Select.Item>) {
  // The gutter is there even when the item is not chosen and the check mark is absent, so all
  // texts start at the same edge. Only what is inside `ItemText` appears in the trigger; the check
  // mark stays out of it.
  return (
    <Select.Item {...itemProps} data-marked="" className={styles.item({ className })}>
      <span className={styles.gutter()}>
        <Select.ItemIndicator asChild>
          <IconCheck className={styles.icon({ className: "text-default" })} />
        </Select.ItemIndicator>
      </span>
      <Select.ItemText>{children}</Select.ItemText>
    </Select.Item>
  )
}

/** Options that belong together, as a rule under a `SivoSelectLabel`. */
export const SivoSelectGroup = Select.Group

/** Names the options of its group, on their text edge. */
export function SivoSelectLabel({ className, ...labelProps }: ComponentProps<typeof Select.Label>) {
  return (
    <Select.Label
      {...labelProps}
      className={cn(menuLabelClasses, menuLabelInsetClasses, className)}
    />
  )
}
