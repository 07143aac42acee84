/*
 * Draws a principal with the `renderAvatar` of the surrounding `ShareData`, or with
 * `defaultRenderAvatar` when there is none.
 */
import type { ReactNode } from "react"
import type { Principal } from "#shared/service/principals.ts"
import { IconCrowd, IconKey, SivoInitialsIcon } from "../../../base/design-system/index.ts"
import { FramedIcon } from "./FramedIcon.tsx"
import { useShareData } from "./ShareData.ts"

interface AvatarProps {
  readonly principal: Principal
}

/** Stands beside the name of somebody with whom a thing is shared. */
export function SharePrincipalAvatar({ principal }: AvatarProps): ReactNode {
  const { renderAvatar = defaultRenderAvatar } = useShareData()
  // Called as a function and not rendered as a component, so hooks used in it would count as hooks
  // of this component.
  return renderAvatar({ principal })
}

export function defaultRenderAvatar({ principal: { kind, name } }: AvatarProps): ReactNode {
  if (kind === "user") return <SivoInitialsIcon name={name} size={7} />
  // Any kind other than a user or a group gets the key, service accounts among them.
  return <FramedIcon icon={kind === "group" ? IconCrowd : IconKey} />
}
