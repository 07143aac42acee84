import { Tooltip } from "radix-ui"
import { createContext, useEffect, useState, type ComponentProps, type FocusEvent } from "react"
import { SivoBadge, type SivoBadgeProps } from "../badge/SivoBadge.tsx"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { closeBeforeEscape } from "./closeBeforeEscape.ts"
import { ignoreScriptedFocus, isFocusMovedByKey } from "./ignoreScriptedFocus.ts"
import { tooltipVariants } from "./tooltipVariants.ts"

const TooltipContext = createContext<{ styles: ReturnType<typeof tooltipVariants> } | null>(null)
const context = { styles: tooltipVariants() }

/** Whether there is a provider above. Small windows have none, and no room for tooltips. */
export const HasTooltipsContext = createContext(false)

/** Tooltips under one provider share their delay: once one was open, the next opens at once. */
export function SivoTooltipProvider({
  delayDuration = 400,
  ...props
}: ComponentProps<typeof Tooltip.Provider>) {
  return (
    <HasTooltipsContext value>
      <Tooltip.Provider delayDuration={delayDuration} {...props} />
    </HasTooltipsContext>
  )
}

export interface SivoTooltipProps extends ComponentProps<typeof Tooltip.Root> {
  /** Keeps the tooltip open while the pointer is on it, for content that people select or press. */
  readonly isContentHoverable?: boolean | undefined
}

export function SivoTooltip({ isContentHoverable = false, ...rootProps }: SivoTooltipProps) {
  const [isOpen, setIsOpen] = useState(false)
  useEffect(() => (isOpen ? closeBeforeEscape(() => setIsOpen(false)) : undefined), [isOpen])
  return (
    <TooltipContext value={context}>
      <Tooltip.Root
        open={isOpen}
        onOpenChange={setIsOpen}
        {...rootProps}
        disableHoverableContent={!isContentHoverable}
      />
    </TooltipContext>
  )
}

export function SivoTooltipTrigger({
  onFocus,
  ...triggerProps
}: ComponentProps<typeof Tooltip.Trigger>) {
  useEffect(ignoreScriptedFocus, [])

  // The tooltip opens on no focus event whose default was prevented. So a closing dialog that gives
  // focus back, or a click, opens nothing.
  const openOnlyForKeys = (event: FocusEvent<HTMLButtonElement>) => {
    onFocus?.(event)
    if (!isFocusMovedByKey()) event.preventDefault()
  }
  return (
    <Tooltip.Trigger
      {...triggerProps}
      onFocus={openOnlyForKeys}
      {...getDesignSystemInspectorAttrs("TooltipTrigger", { asChild: triggerProps.asChild })}
    />
  )
}

export function SivoTooltipContent({
  className,
  sideOffset = 6,
  ...contentProps
}: ComponentProps<typeof Tooltip.Content>) {
  return (
    <Tooltip.Portal>
      <Tooltip.Content
        collisionPadding={8}
        {...contentProps}
        sideOffset={sideOffset}
        className={context.styles.base({ className })}
      />
    </Tooltip.Portal>
  )
}

/** A badge inside a tooltip, as a rule the shortcut. */
export function SivoTooltipBadge({ className, ...badgeProps }: SivoBadgeProps) {
  const { styles } = useRequiredContext(
    TooltipContext,
    "TooltipBadge must be used within a Tooltip"
  )
  return <SivoBadge {...badgeProps} className={styles.badge({ className })} />
}
