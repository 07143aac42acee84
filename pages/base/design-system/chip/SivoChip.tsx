import { Toggle, ToggleGroup } from "radix-ui"
import { createContext, useContext, type ComponentProps, type MouseEventHandler } from "react"
import type { IconComponent } from "../icons/IconComponent.ts"
import { getDesignSystemInspectorAttrs } from "../kit/inspector.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { withShrinkingText } from "../text/withShrinkingText.tsx"
import { ToggleGroupContext } from "../toggle/SivoToggleGroup.tsx"
import { chipVariants } from "./chipVariants.ts"

const context = { styles: chipVariants() }
const ChipContext = createContext<typeof context | null>(null)

export interface SivoChipProps extends Omit<ComponentProps<typeof Toggle.Root>, "value"> {
  /** For a chip among others in a `SivoToggleGroup`: what the group holds while it is chosen. */
  readonly value?: string | undefined
}

/** A small choice: on and off by itself, or one of several. */
export function SivoChip({ value, className, children, ...chipProps }: SivoChipProps) {
  const isInGroup = useContext(ToggleGroupContext) !== null
  const classes = context.styles.base({ className })
  return (
    <ChipContext value={context}>
      {isInGroup && value !== undefined ? (
        <ToggleGroup.Item {...chipProps} value={value} className={classes}>
          {withShrinkingText(children)}
        </ToggleGroup.Item>
      ) : (
        <Toggle.Root {...chipProps} value={value} className={classes}>
          {withShrinkingText(children)}
        </Toggle.Root>
      )}
    </ChipContext>
  )
}

export interface SivoChipIconProps {
  readonly icon: IconComponent
  readonly className?: string | undefined
  /** A press on the icon itself. Only a pointer can do that, so it must not be the only way. */
  readonly onClick?: MouseEventHandler<SVGSVGElement> | undefined
}

export function SivoChipIcon({ icon: Icon, className, onClick }: SivoChipIconProps) {
  const { styles } = useRequiredContext(ChipContext, "SivoChipIcon must be used within a Chip")
  return (
    <Icon
      aria-hidden
      onClick={onClick}
      className={styles.icon({ className })}
      {...getDesignSystemInspectorAttrs("ChipIcon")}
    />
  )
}
