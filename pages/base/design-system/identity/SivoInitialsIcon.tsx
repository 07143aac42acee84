import { getBackgroundColorFromString } from "../avatar/getBackgroundColorFromString.ts"
import { IconUser } from "../icons/conversation.ts"
import { cn } from "../kit/cn.ts"
import { getInitials } from "./initials.ts"

/** In pixels. The numbers are the box in steps of 4, for callers who size it themselves. */
const sizes = {
  sm: { box: 24, text: 10, icon: 12 },
  md: { box: 32, text: 12, icon: 16 },
  lg: { box: 40, text: 14, icon: 20 },
  6: { box: 24, text: 10, icon: 12 },
  7: { box: 28, text: 11, icon: 14 },
  8: { box: 32, text: 12, icon: 16 },
  10: { box: 40, text: 14, icon: 20 }
} as const

export interface SivoInitialsIconProps {
  readonly name: string
  readonly size?: keyof typeof sizes | undefined
  readonly className?: string | undefined
}

/** Stands beside a name, where there is no picture. The same name always has the same colour. */
export function SivoInitialsIcon({ name, size = "md", className }: SivoInitialsIconProps) {
  const { box, text, icon } = sizes[size]
  const initials = getInitials(name)
  return (
    <span
      aria-hidden
      style={{ width: box, height: box, fontSize: text }}
      className={cn(
        "inline-grid shrink-0 place-items-center rounded-full leading-[1] font-medium text-default select-none",
        getBackgroundColorFromString(name),
        className
      )}
    >
      {initials || <IconUser size={icon} />}
    </span>
  )
}
