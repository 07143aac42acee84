/*
 * Draws the code sign as a square in the brand colour, hidden from screen readers; md follows
 * LANDING_LOGO_SIZE, so it is as high as the other signs over a composer.
 */
import { SivoOskaCodeLogo } from "../../../base/design-system/index.ts"
import { LANDING_LOGO_SIZE } from "./landingLogoSize.ts"

/** Width and height in pixels. */
const OSKA_CODE_MARK_SIZES = { sm: 20, md: LANDING_LOGO_SIZE, lg: 48 } as const

export interface OskaCodeMarkProps {
  readonly size: keyof typeof OSKA_CODE_MARK_SIZES
}

export function OskaCodeMark({ size }: OskaCodeMarkProps) {
  const length = OSKA_CODE_MARK_SIZES[size]
  return <SivoOskaCodeLogo width={length} height={length} aria-hidden className="text-brand" />
}
