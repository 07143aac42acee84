import type { ComponentProps } from "react"
import type { ColorChoice } from "#shared/records/presentations/choices.ts"
import { cn, type IconComponent, SivoButton } from "../../../base/design-system/index.ts"

interface ColorButtonProps extends Omit<ComponentProps<typeof SivoButton>, "color"> {
  readonly label: string
  /** Stands over the colour. Without one the button is full of it. */
  readonly icon?: IconComponent
  /** Null where there is none, or several. */
  readonly color: ColorChoice | null
}

/** Shows a colour, and opens what changes it. */
export function ColorButton({
  label,
  icon: Icon,
  color,
  className,
  ...buttonProps
}: ColorButtonProps) {
  const background = color?.kind === "srgb" ? `#${color.hex}` : undefined
  return (
    <SivoButton
      variant={Icon ? "ghost" : "secondary"}
      size="sm"
      aria-label={label}
      title={label}
      {...buttonProps}
      className={cn("relative w-7 px-0", className)}
    >
      {Icon && <Icon aria-hidden className="absolute top-1 size-4" />}
      <span
        aria-hidden
        className={cn(
          "absolute inset-ring inset-ring-control",
          Icon ? "inset-x-1.5 bottom-0.75 h-1.25 rounded-full" : "inset-1 rounded-xs",
          !background && "bg-muted"
        )}
        style={{ background }}
      />
    </SivoButton>
  )
}
