import { useState, type ReactNode } from "react"
import { useMediaQuery } from "../../../base/design-system/index.ts"
import { LateLivePortrait } from "../portrait/lateLivePortrait.ts"
import type { ChonkState } from "../states/chonkState.ts"
import type { KivetLook } from "./looks.ts"
import { PortraitBoundary } from "./PortraitBoundary.tsx"

export interface AvatarPortraitProps {
  readonly look: KivetLook
  readonly state: ChonkState
  /** Whom it shows, where people can turn it. */
  readonly turnLabel?: string
  /** False draws it also without a graphics card, for pictures. */
  readonly needsGraphicsCard?: boolean
  /** Draws the flat face, which stands there until the live one does, or in its place. */
  readonly renderStill: (moves: boolean) => ReactNode
}

/** A large face, where there is room to look at it. It lives, unless its user has asked for calm. */
export function AvatarPortrait(props: AvatarPortraitProps) {
  const isCalm = useMediaQuery("(prefers-reduced-motion: reduce)")
  const [isUnavailable, setUnavailable] = useState(false)
  if (isCalm || isUnavailable) return props.renderStill(!isCalm)
  return (
    <PortraitBoundary onUnavailable={() => setUnavailable(true)}>
      <LateLivePortrait {...props} />
    </PortraitBoundary>
  )
}
