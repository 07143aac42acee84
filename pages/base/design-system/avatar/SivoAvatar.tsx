import { Avatar } from "radix-ui"
import type { ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { SivoFlex, type SivoFlexProps } from "../layout/SivoFlex.tsx"

export function SivoAvatar({ className, ...avatarProps }: ComponentProps<typeof Avatar.Root>) {
  return (
    <Avatar.Root
      data-slot="avatar"
      {...avatarProps}
      className={cn("relative flex size-7 shrink-0 overflow-hidden rounded-control", className)}
    />
  )
}

/** Shows once its picture has loaded; until then, and when that fails, the fallback does. */
export function SivoAvatarImage({ className, ...imageProps }: ComponentProps<typeof Avatar.Image>) {
  return (
    <Avatar.Image
      data-slot="avatar-image"
      {...imageProps}
      className={cn("aspect-square size-full object-cover", className)}
    />
  )
}

export function SivoAvatarFallback({
  className,
  ...fallbackProps
}: ComponentProps<typeof Avatar.Fallback>) {
  return (
    <Avatar.Fallback
      data-slot="avatar-fallback"
      {...fallbackProps}
      className={cn(
        "flex size-full items-center justify-center rounded-control bg-muted text-ui-xs font-medium",
        "select-none",
        className
      )}
    />
  )
}

/** Avatars that overlap, each with an edge in the colour of the page. */
export function SivoAvatarGroup({ className, ...flexProps }: SivoFlexProps) {
  return (
    <SivoFlex
      data-slot="avatar-group"
      {...flexProps}
      className={cn(
        "group/avatar-group -space-x-2 *:ring-2 *:ring-(color:--bg-default)",
        // Initials stand in the middle of what the next avatar leaves free.
        "[&>:not(:last-child)>[data-slot=avatar-fallback]]:pe-2.5",
        "[&_[data-slot=avatar-fallback]]:text-[10px]",
        className
      )}
    />
  )
}
