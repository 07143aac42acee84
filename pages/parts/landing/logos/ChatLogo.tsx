import { SivoCustomColorLogo } from "../../../base/design-system/index.ts"
import { LandingLogo } from "./LandingLogo.tsx"

/** The sign of who answers here: the organization's, else the app's. `size` is its height in pixels. */
export function ChatLogo({ size }: { readonly size: number }) {
  return <LandingLogo size={size} fallback={<AppLogo size={size} />} />
}

function AppLogo({ size }: { readonly size: number }) {
  return (
    <span className="block *:h-full *:w-auto" style={{ height: size }}>
      <SivoCustomColorLogo color="text-brand" />
    </span>
  )
}
