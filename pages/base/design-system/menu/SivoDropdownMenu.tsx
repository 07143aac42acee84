/*
 * Builds the frame of a menu: root, trigger, portal, contents, submenus and groups. The root sets
 * the kind of menu, and the parts that exist in both kinds read it to render the matching
 * primitive, since Radix parts find their state only under a root of their own kind. A second
 * context tells whether the caller has placed a portal, so that in a dropdown a content adds one
 * only where it is missing.
 */
import { DropdownMenu } from "radix-ui"
import { createContext, useContext, type ComponentProps } from "react"
import { IconChevronDownSm } from "../icons/arrows.ts"
import type { IconProps } from "../icons/Icon.tsx"
import { cn } from "../kit/cn.ts"
import { MenuPrimitiveProvider, useMenuParts, useMenuPrimitive } from "./menuPrimitive.tsx"
import { MenuRadiusProvider, useMenuRadius, type MenuRadius } from "./menuRadius.tsx"
import { menuVariants } from "./menuVariants.ts"
import {
  SivoContextMenuContent,
  SivoContextMenuPortal,
  SivoContextMenuRadioGroup,
  SivoContextMenuSub
} from "./SivoContextMenu.tsx"

// Menus are written with these parts, whichever way they open: inside a `SivoContextMenu` each part
// draws that menu's equivalent.

/** True inside a portal that the caller placed: the menu in it needs none of its own. */
const DropdownMenuPortalContext = createContext(false)

/**
 * Both contexts are set anew here: a dropdown inside a context menu must not pick context
 * primitives, nor take an outer menu's portal for its own.
 */
export function SivoDropdownMenu({
  children,
  ...rootProps
}: ComponentProps<typeof DropdownMenu.Root>) {
  return (
    <MenuPrimitiveProvider primitive="dropdown">
      <DropdownMenuPortalContext value={false}>
        <DropdownMenu.Root {...rootProps}>{children}</DropdownMenu.Root>
      </DropdownMenuPortalContext>
    </MenuPrimitiveProvider>
  )
}

export function SivoDropdownMenuTrigger(props: ComponentProps<typeof DropdownMenu.Trigger>) {
  return <DropdownMenu.Trigger data-menu-trigger="" data-popup-trigger="" {...props} />
}

/** Turns while the popup of the trigger directly around it is open. */
export function SivoDropdownMenuTriggerChevronIcon({ className, ...iconProps }: IconProps) {
  // The selector uses `>`, so an element between the trigger and the icon would stop the turn.
  // With reduced motion the icon still turns, just without the transition.
  return (
    <IconChevronDownSm
      size={14}
      aria-hidden
      {...iconProps}
      className={cn(
        "motion-safe:transition-transform [[data-popup-trigger][data-state=open]>&]:rotate-180",
        className
      )}
    />
  )
}

export function SivoDropdownMenuPortal(props: ComponentProps<typeof DropdownMenu.Portal>) {
  if (useMenuPrimitive() === "context") return <SivoContextMenuPortal {...props} />
  return (
    <DropdownMenuPortalContext value>
      <DropdownMenu.Portal {...props} />
    </DropdownMenuPortalContext>
  )
}

export interface SivoDropdownMenuContentProps extends ComponentProps<typeof DropdownMenu.Content> {
  readonly radius?: MenuRadius | undefined
}

export function SivoDropdownMenuContent({
  radius = "lg",
  className,
  children,
  ...contentProps
}: SivoDropdownMenuContentProps) {
  // Read before the early return, so that the hooks run in the same order for either kind. The
  // context content brings its own portal and has no use for the value.
  const isInPortal = useContext(DropdownMenuPortalContext)
  if (useMenuPrimitive() === "context") {
    return (
      <SivoContextMenuContent {...contentProps} radius={radius} className={className}>
        {children}
      </SivoContextMenuContent>
    )
  }
  const content = (
    <DropdownMenu.Content
      align="start"
      sideOffset={4}
      collisionPadding={8}
      {...contentProps}
      className={menuVariants({ radius }).base({ className })}
    >
      <MenuRadiusProvider radius={radius}>{children}</MenuRadiusProvider>
    </DropdownMenu.Content>
  )
  return isInPortal ? content : <DropdownMenu.Portal>{content}</DropdownMenu.Portal>
}

/** A submenu: a `SivoDropdownMenuSubTrigger` and a `SivoDropdownMenuSubContent`. */
export function SivoDropdownMenuSub(props: ComponentProps<typeof DropdownMenu.Sub>) {
  const Sub = useMenuPrimitive() === "context" ? SivoContextMenuSub : DropdownMenu.Sub
  // A submenu stands inside its parent's content, perhaps under a portal of the caller. Without
  // this reset its content would take that portal for its own and be drawn within the parent menu.
  return (
    <DropdownMenuPortalContext value={false}>
      <Sub {...props} />
    </DropdownMenuPortalContext>
  )
}

export function SivoDropdownMenuSubContent({
  className,
  ...contentProps
}: ComponentProps<typeof DropdownMenu.SubContent>) {
  const { SubContent } = useMenuParts()
  const isInPortal = useContext(DropdownMenuPortalContext)
  const radius = useMenuRadius()
  // The menu's padding is 4 px, so moving up by 4 px puts the submenu's first row level with its
  // trigger. Of the 8 px sideways, 4 px cross the parent's padding, which leaves the same 4 px
  // that a dropdown's content keeps from its trigger.
  const content = (
    <SubContent
      // Its first row stands level with the row that opened it, and its edge as far from the menu
      // as the menu's from the trigger.
      alignOffset={-4}
      sideOffset={8}
      collisionPadding={8}
      {...contentProps}
      className={menuVariants({ radius }).base({ className: ["min-w-44", className] })}
    />
  )
  return isInPortal ? content : <SivoDropdownMenuPortal>{content}</SivoDropdownMenuPortal>
}

export function SivoDropdownMenuGroup(props: ComponentProps<typeof DropdownMenu.Group>) {
  const { Group } = useMenuParts()
  return <Group {...props} />
}

export function SivoDropdownMenuRadioGroup(props: ComponentProps<typeof DropdownMenu.RadioGroup>) {
  // `RadioGroup` is not among the parts that `useMenuParts` returns, so the kind is checked here.
  const RadioGroup =
    useMenuPrimitive() === "context" ? SivoContextMenuRadioGroup : DropdownMenu.RadioGroup
  return <RadioGroup {...props} />
}
