/*
 * Shows an app's own icon, or a generic one hidden from screen readers when the address is missing
 * or empty.
 */
import { IconApplications } from "../../../base/design-system/index.ts"

export interface McpAppIconProps {
  readonly name: string
  readonly src?: string | undefined
}

export function McpAppIcon({ name, src }: McpAppIconProps) {
  return src ? (
    <img src={src} alt={name} width={16} height={16} className="size-4 shrink-0" />
  ) : (
    <IconApplications size={16} aria-hidden className="shrink-0 text-muted" />
  )
}
