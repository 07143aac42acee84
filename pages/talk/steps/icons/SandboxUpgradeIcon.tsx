/*
 * A monitor that pulses while `isActive` is true.
 */
import { cn, IconMonitor } from "../../../base/design-system/index.ts"

export function SandboxUpgradeIcon({ isActive }: { readonly isActive: boolean }) {
  return <IconMonitor size={16} aria-hidden className={cn(isActive && "animate-pulse")} />
}
