import type { Ref } from "react"
import { LandingLogo } from "./LandingLogo.tsx"
import { LANDING_LOGO_SIZE } from "./landingLogoSize.ts"
import { OskaCodeMark } from "./OskaCodeMark.tsx"

export interface CodeLandingLogoProps {
  /** Gets an empty element beside the sign, for a portrait that somebody else draws. */
  readonly portraitRef?: Ref<HTMLDivElement> | undefined
}

/** Over the code surface's composer. */
export function CodeLandingLogo({ portraitRef }: CodeLandingLogoProps) {
  const logo = <LandingLogo size={LANDING_LOGO_SIZE} fallback={<OskaCodeMark size="md" />} />
  if (!portraitRef) return logo
  return (
    <div className="flex items-center gap-2">
      {logo}
      <div ref={portraitRef} className="size-8.5" />
    </div>
  )
}
