/*
 * Draws an agent's avatar in two parts that are laid out separately. The container colours the
 * tile and passes the record down by context; the avatar inside reads it there and picks the
 * drawing by its `type`.
 */
import { createContext, type ComponentProps } from "react"
import { cn } from "../kit/cn.ts"
import { useRequiredContext } from "../kit/useRequiredContext.ts"
import { AgentBrandAvatar } from "./AgentBrandAvatar.tsx"
import { SivoPixelAvatar, type AvatarPixels } from "./SivoPixelAvatar.tsx"

export type AgentAvatarRecord =
  | {
      readonly type: "pixel_avatar"
      readonly pixels: AvatarPixels
      readonly background_color: string
    }
  | { readonly type: "brand_avatar"; readonly brand_avatar_id: string }

/**
 * Null means that there is no container around.
 */
const AgentAvatarContext = createContext<AgentAvatarRecord | null>(null)

export interface AgentAvatarContainerProps extends ComponentProps<"span"> {
  readonly avatar: AgentAvatarRecord
}

/** The coloured tile that an agent's avatar stands on. */
export function AgentAvatarContainer({
  avatar,
  className,
  style,
  ...elementProps
}: AgentAvatarContainerProps) {
  // The caller's `style` is spread last and can replace the colour. A brand avatar sets none here,
  // so `bg-muted` shows unless its own ground covers it.
  return (
    <AgentAvatarContext value={avatar}>
      <span
        {...elementProps}
        className={cn(
          "inline-grid shrink-0 place-items-center overflow-clip rounded-control bg-muted",
          className
        )}
        style={{
          backgroundColor: avatar.type === "pixel_avatar" ? avatar.background_color : undefined,
          ...style
        }}
      />
    </AgentAvatarContext>
  )
}

export interface AgentAvatarProps {
  /** Width and height in pixels. */
  readonly size?: number | undefined
  /**
   * With `entry` the drawing gets `animate-settle`; left out, it stands still.
   */
  readonly animation?: "entry" | undefined
  readonly className?: string | undefined
}

/**
 * Both drawings get the same props and fall back to 24 pixels without a `size`.
 */
export function AgentAvatar(props: AgentAvatarProps) {
  const avatar = useRequiredContext(
    AgentAvatarContext,
    "AgentAvatar must be used within an AgentAvatarContainer"
  )
  switch (avatar.type) {
    case "pixel_avatar":
      return <SivoPixelAvatar data={avatar.pixels} {...props} />
    case "brand_avatar":
      return <AgentBrandAvatar brandAvatarId={avatar.brand_avatar_id} {...props} />
    default:
      // The service may know types that this version cannot draw.
      return null
  }
}
