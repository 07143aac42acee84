import type { ReactNode } from "react"
import { useAppSetting } from "../../../service/account/index.ts"
import { AppCustomLogo } from "./AppCustomLogo.tsx"

export interface LandingLogoProps {
  /** Height in pixels. */
  readonly size: number
  /** For an organization without a sign of its own. */
  readonly fallback: ReactNode
}

/** The organization's sign over a page that begins something. */
export function LandingLogo({ size, fallback }: LandingLogoProps) {
  const logo = useAppSetting("customLogo").value
  if (!logo) return fallback
  return (
    <span className="block w-fit max-w-full" style={{ height: size, minWidth: size }}>
      <AppCustomLogo logo={logo} />
    </span>
  )
}
