/*
 * Wraps the Radix popover with the house style and makes the portal optional for callers. A
 * context tells the content whether a portal was already placed around it; if not, the content
 * adds one itself.
 */
import { Popover } from "radix-ui"
import { createContext, useContext, type ComponentProps } from "react"
import { SivoButtonGroupEmptyProvider } from "../button/SivoButtonGroup.tsx"
import { ControlTextsContext } from "../field/controlTexts.ts"
import { cn } from "../kit/cn.ts"

/** True inside a portal that the caller placed: the popover in it needs none of its own. */
const PopoverPortalContext = createContext(false)

/**
 * Resets the flag for a popover nested in another one's content. React context passes through
 * portals, so the inner content would otherwise see the outer portal's `true` and render in place.
 */
export function SivoPopover(props: ComponentProps<typeof Popover.Root>) {
  return (
    <PopoverPortalContext value={false}>
      <Popover.Root {...props} />
    </PopoverPortalContext>
  )
}

export function SivoPopoverTrigger(props: ComponentProps<typeof Popover.Trigger>) {
  return <Popover.Trigger data-popup-trigger="" {...props} />
}

/** Where the popover stands when that is not its trigger. */
export const SivoPopoverAnchor = Popover.Anchor
export const SivoPopoverClose = Popover.Close

/**
 * For callers who need portal props of their own, such as `container`; the content inside then
 * skips the automatic portal.
 */
export function SivoPopoverPortal(props: ComponentProps<typeof Popover.Portal>) {
  return (
    <PopoverPortalContext value>
      <Popover.Portal {...props} />
    </PopoverPortalContext>
  )
}

/**
 * Alignment, offset and padding are defaults that `contentProps` may replace, while `className` is
 * merged with the base classes.
 */
export function SivoPopoverContent({
  className,
  children,
  ...contentProps
}: ComponentProps<typeof Popover.Content>) {
  // Read here, above the portal added below, so it reflects only what the caller placed.
  const isInPortal = useContext(PopoverPortalContext)
  const content = (
    <Popover.Content
      align="start"
      sideOffset={4}
      collisionPadding={8}
      {...contentProps}
      className={cn(
        "z-menu max-h-(--radix-popper-available-height) w-72 overflow-y-auto rounded-card-md p-3",
        "bg-overlay text-ui-sm text-default ring-1 ring-darker shadow-menu outline-none",
        "animate-settle data-[side=top]:[--settle-from:4px]",
        className
      )}
    >
      <ControlTextsContext value={null}>
        <SivoButtonGroupEmptyProvider>{children}</SivoButtonGroupEmptyProvider>
      </ControlTextsContext>
    </Popover.Content>
  )
  return isInPortal ? content : <SivoPopoverPortal>{content}</SivoPopoverPortal>
}
