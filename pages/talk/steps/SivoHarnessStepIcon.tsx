/*
 * Picks the sign of a step: the icon of its tool while it runs or is done, otherwise the sign of
 * its state.
 */
import type { ReactNode } from "react"
import {
  IconAlertWarning,
  IconCheck,
  IconClock,
  IconMediaStop,
  SivoLoader
} from "../../base/design-system/index.ts"
import type { HarnessStepState } from "./HarnessStep.ts"

interface SivoHarnessStepIconProps {
  readonly state: HarnessStepState
  /** Stands for the state's own sign while all goes well. */
  readonly toolIcon?: ReactNode
}

export function SivoHarnessStepIcon({ state, toolIcon }: SivoHarnessStepIconProps) {
  // A pending, failed or interrupted step shows its own sign even if it has a tool icon, which
  // would hide that state.
  const isWell = state === "running" || state === "done"
  return (
    <span className="flex size-4 shrink-0 items-center justify-center text-subtle">
      {toolIcon && isWell ? toolIcon : signs[state]}
    </span>
  )
}

/**
 * The Record type demands a sign for each state, so a new state won't compile without one.
 */
const signs: Readonly<Record<HarnessStepState, ReactNode>> = {
  done: <IconCheck size={16} aria-hidden />,
  failed: <IconAlertWarning size={16} aria-hidden className="text-danger" />,
  interrupted: <IconMediaStop size={16} aria-hidden />,
  pending: <IconClock size={16} aria-hidden />,
  running: <SivoLoader size="sm" />
}
