/*
 * Draws a menu at the pointer with Radix's context menu, dressed in the classes it shares with the
 * dropdown menu. The root marks what is inside it as "context", and dropdown parts placed there
 * read that mark to choose the matching primitive. The content brings its own portal and hands its
 * radius on to rows and submenus.
 */
import { ContextMenu, Direction } from "radix-ui"
import { useComposedRefs } from "radix-ui/internal"
import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { rememberFocusBefore } from "../overlay/returnFocus.ts"
import { SivoTypographySpan, type SivoTextProps } from "../text/SivoTypography.tsx"
import { MenuPrimitiveProvider } from "./menuPrimitive.tsx"
import { MenuRadiusProvider, type MenuRadius } from "./menuRadius.tsx"
import {
  menuLabelClasses,
  menuLabelInsetClasses,
  menuSeparatorClasses,
  menuShortcutClasses,
  menuVariants
} from "./menuVariants.ts"

export const SivoContextMenuTrigger = ContextMenu.Trigger
export const SivoContextMenuPortal = ContextMenu.Portal
export const SivoContextMenuSub = ContextMenu.Sub
export const SivoContextMenuRadioGroup = ContextMenu.RadioGroup

/** A menu at the pointer. What stands in it is written with the parts of the dropdown menu. */
export function SivoContextMenu({
  children,
  ...rootProps
}: ComponentProps<typeof ContextMenu.Root>) {
  return (
    <ContextMenu.Root {...rootProps}>
      <MenuPrimitiveProvider primitive="context">{children}</MenuPrimitiveProvider>
    </ContextMenu.Root>
  )
}

export interface SivoContextMenuContentProps extends ComponentProps<typeof ContextMenu.Content> {
  readonly radius?: MenuRadius | undefined
}

/**
 * The caller's `ref` is taken out of the props so that `useComposedRefs` can give the element to
 * both it and `rememberFocusBefore`. That is a hook inside the JSX, so no early return may stand
 * above it.
 */
export function SivoContextMenuContent({
  radius = "lg",
  ref,
  className,
  children,
  ...contentProps
}: SivoContextMenuContentProps) {
  // `side` and `collisionPadding` stand before the spread, so a caller's own values win; `ref` and
  // `className` stand after it.
  const isRightToLeft = Direction.useDirection() === "rtl"
  return (
    <ContextMenu.Portal>
      <ContextMenu.Content
        side={isRightToLeft ? "left" : "right"}
        collisionPadding={8}
        {...contentProps}
        ref={useComposedRefs(ref, rememberFocusBefore)}
        className={menuVariants({ radius }).base({ className })}
      >
        <MenuRadiusProvider radius={radius}>{children}</MenuRadiusProvider>
      </ContextMenu.Content>
    </ContextMenu.Portal>
  )
}

export interface SivoMenuLabelProps extends ComponentProps<typeof ContextMenu.Label> {
  /** Stands on the edge of the texts beside icons. */
  readonly inset?: boolean | undefined
}

/**
 * `inset` pads the start by 32 px, where the texts beside icons begin: 8 px of row padding, 16 px
 * of gutter and 8 px of gap.
 */
export function SivoContextMenuLabel({ inset, className, ...labelProps }: SivoMenuLabelProps) {
  return (
    <ContextMenu.Label
      {...labelProps}
      className={cn(menuLabelClasses, inset && menuLabelInsetClasses, className)}
    />
  )
}

/**
 * The margin of -4 px in its classes cancels the menu's 4 px padding, so the line reaches both
 * edges.
 */
export function SivoContextMenuSeparator({
  className,
  ...separatorProps
}: ComponentProps<typeof ContextMenu.Separator>) {
  return (
    <ContextMenu.Separator {...separatorProps} className={cn(menuSeparatorClasses, className)} />
  )
}

/** The keys of an item's command, at the end of the item. */
export function SivoContextMenuShortcut({ className, ...textProps }: SivoTextProps) {
  // The caller can replace `dir` and `data-slot`, but `size` comes after the spread: a shortcut
  // given `size="sm"` is still drawn as `xs`.
  return (
    <SivoTypographySpan
      dir="ltr"
      data-slot="shortcut"
      {...textProps}
      size="xs"
      className={cn(menuShortcutClasses, className)}
    />
  )
}
