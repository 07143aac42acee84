/*
 * Gives the parts of cmdk's `Command` the look of the design system. `SivoCommand` works out the
 * styles for its size and shares them through `CommandContext`, so the parts inside need no size
 * of their own. Each part asks for that context first and fails with a message that names it when
 * there is none. Searching and highlighting are left to cmdk.
 */
import { Command } from "cmdk"
import { createContext, useMemo, type ComponentProps, type ReactNode } from "react"
import type { SivoButtonIconProps } from "../button/SivoButtonIcons.tsx"
import { IconMagnifier } from "../icons/actions.tsx"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import type { VariantProps } from "../kit/tv.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { useUiTranslations } from "../texts/useUiTranslations.ts"
import { commandVariants } from "./commandVariants.ts"

/**
 * Null stands for no `SivoCommand` around, which `useCommand` turns into an error.
 */
const CommandContext = createContext<{
  readonly styles: ReturnType<typeof commandVariants>
} | null>(null)

export interface SivoCommandProps
  extends VariantProps<typeof commandVariants>, ComponentProps<typeof Command> {
  /** Names the search field for assistive technology. */
  readonly label: string
}

/** A searchable list of choices. It keeps the search, the filtering and the highlighted item. */
export function SivoCommand({ size, className, ...commandProps }: SivoCommandProps) {
  const styles = commandVariants({ size })
  const context = useMemo(() => ({ styles }), [styles])
  // `commandProps` comes after `vimBindings`, so a caller can switch them on again. `className`
  // comes last, already merged with the base styles.
  return (
    <CommandContext value={context}>
      {/* Control with a letter belongs to the app's own shortcuts. */}
      <Command vimBindings={false} {...commandProps} className={styles.base({ className })} />
    </CommandContext>
  )
}

export interface SivoCommandInputProps extends ComponentProps<typeof Command.Input> {
  /** Stands at the end of the field. */
  readonly children?: ReactNode
}

/**
 * The children share the row with the input but are not part of it, as with the "Esc" hint in a
 * palette.
 */
export function SivoCommandInput({ className, children, ...inputProps }: SivoCommandInputProps) {
  const { styles } = useCommand("SivoCommandInput must be used within a Command")
  return (
    <div className={styles.field()}>
      <IconMagnifier className={styles.fieldIcon()} aria-hidden />
      <Command.Input
        className={styles.input({ className })}
        {...getDesignSystemInspectorAttrs("CommandInput")}
        {...inputProps}
      />
      {children}
    </div>
  )
}

export function SivoCommandList({ className, ...listProps }: ComponentProps<typeof Command.List>) {
  const { styles } = useCommand("SivoCommandList must be used within a Command")
  const t = useUiTranslations("Ui.components.command")
  // The translated label replaces the English default of cmdk, and a caller's `label` replaces the
  // translated one.
  return (
    <Command.List
      className={styles.list({ className })}
      {...getDesignSystemInspectorAttrs("CommandList")}
      label={t("results")}
      {...listProps}
    />
  )
}

// Screen readers read nothing in a list but its options. So what stands in their place is one too.
const notAChoice = { role: "option", "aria-disabled": true, "aria-selected": false } as const

export function SivoCommandEmpty({
  className,
  children,
  ...emptyProps
}: ComponentProps<typeof Command.Empty>) {
  const { styles } = useCommand("SivoCommandEmpty must be used within a Command")
  // cmdk draws this only while it counts no items: none that match or, with the filter off, none
  // at all. The option is an inner element because cmdk sets the role of the outer one itself.
  return (
    <Command.Empty
      className={styles.empty({ className })}
      {...getDesignSystemInspectorAttrs("CommandEmpty")}
      {...emptyProps}
    >
      <div {...notAChoice}>{children}</div>
    </Command.Empty>
  )
}

/** A row that says that choices are on their way. */
export function SivoCommandLoading({ className, children, ...rowProps }: ComponentProps<"div">) {
  const { styles } = useCommand("SivoCommandLoading must be used within a Command")
  const t = useUiTranslations("Ui.components.loader")
  // A plain element that cmdk does not count as an item, so a `SivoCommandEmpty` in the same list
  // shows beside it while there are no items. The loader is hidden from screen readers because the
  // text already says what it means.
  return (
    <div
      {...notAChoice}
      className={styles.loading({ className })}
      {...getDesignSystemInspectorAttrs("CommandLoading")}
      {...rowProps}
    >
      <SivoLoader size="sm" aria-hidden />
      {children ?? t("label")}
    </div>
  )
}

/**
 * cmdk hides a group, heading included, while none of its items match the search.
 */
export function SivoCommandGroup({
  className,
  ...groupProps
}: ComponentProps<typeof Command.Group>) {
  const { styles } = useCommand("SivoCommandGroup must be used within a Command")
  return (
    <Command.Group
      className={styles.group({ className })}
      {...getDesignSystemInspectorAttrs("CommandGroup")}
      {...groupProps}
    />
  )
}

/**
 * cmdk sets `aria-selected` on the highlighted row and `aria-disabled` on disabled ones; the item
 * styles react to these attributes. Without a `value`, cmdk names the item by its text content.
 */
export function SivoCommandItem({ className, ...itemProps }: ComponentProps<typeof Command.Item>) {
  const { styles } = useCommand("SivoCommandItem must be used within a Command")
  return (
    <Command.Item
      className={styles.item({ className })}
      {...getDesignSystemInspectorAttrs("CommandItem")}
      {...itemProps}
    />
  )
}

/**
 * The context only proves that a `SivoCommand` is around. The highlight colour comes through the
 * item's `group/item` class, so the icon has to stand inside an item to get it.
 */
export function SivoCommandItemLeadIcon(props: SivoButtonIconProps) {
  const { styles } = useCommand("SivoCommandItemLeadIcon must be used within a CommandItem")
  return drawAsideIcon("CommandItemLeadIcon", props, styles)
}

/**
 * Looks the same as the lead icon. Where it stands depends on its order among the item's children;
 * only the inspector name differs.
 */
export function SivoCommandItemTailIcon(props: SivoButtonIconProps) {
  const { styles } = useCommand("SivoCommandItemTailIcon must be used within a CommandItem")
  return drawAsideIcon("CommandItemTailIcon", props, styles)
}

/**
 * Calls no hooks: both icon components read the styles themselves, so that the error carries their
 * own name.
 */
function drawAsideIcon(
  name: string,
  props: SivoButtonIconProps,
  styles: ReturnType<typeof commandVariants>
): ReactNode {
  // Without an icon the children are returned untouched, so neither `className` nor the size and
  // inspector attributes reach them.
  if (!props.icon) return props.children
  const Icon = props.icon
  const className = styles.itemAsideIcon({ className: props.className })
  return <Icon className={className} {...getDesignSystemInspectorAttrs(name)} />
}

function useCommand(message: string) {
  return useRequiredContext(CommandContext, message)
}
