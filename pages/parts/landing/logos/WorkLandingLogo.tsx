import { ChatLogo } from "./ChatLogo.tsx"
import { LANDING_LOGO_SIZE } from "./landingLogoSize.ts"

/** Over the work surface's composer. */
export function WorkLandingLogo() {
  return <ChatLogo size={LANDING_LOGO_SIZE} />
}
